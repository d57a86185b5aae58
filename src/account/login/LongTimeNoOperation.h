#pragma once
#include "engine/core/Component.h"

namespace MyGame {

// Notes since when the login scene has been waiting for the player. Nothing acts on it.
class LongTimeNoOperation : public engine::Component {
public:
    bool IsEditorOpen = false;  // a setting of the scene: also on a device that is no phone
    bool isOpenCheck = false;
    float lasterTime = 0;  // game seconds

    void OpenCheck();
    void CloseCheck() { isOpenCheck = false; }

private:
    void OnStarted() override { OpenCheck(); }

    static const engine::Class<LongTimeNoOperation> listed;
};

}  // namespace MyGame
