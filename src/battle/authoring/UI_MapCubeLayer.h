#pragma once
#include <vector>
#include "engine/core/Component.h"

namespace MyGame {

// For whoever edits the scene: takes a tree of slots out of the game's layers. The game never calls it.
class UI_MapCubeLayer : public engine::Component {
public:
    void ChangeLayer();
    void CloseEffect();  // the selection effects of what it has changed

private:
    std::vector<ObjectRef> changed;

    static const engine::Class<UI_MapCubeLayer> listed;
};

}  // namespace MyGame
