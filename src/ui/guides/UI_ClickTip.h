#pragma once
#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

// A ring around a button, until it is pressed.
class UI_ClickTip : public engine::Component {
public:
    bool b_forci = false;  // it is the button inside a forced button, which goes with the press
    int _forciNum = 0;     // its index in the guide's sequence

private:
    ObjectRef tipsImage;
    engine::Ref<engine::Button> btn_check;

    void OnStarted() override;
    void OnFrame() override;
    void OnDestroyed() override;
    void PointerSet();

    static const engine::Class<UI_ClickTip> listed;
};

}  // namespace MyGame
