#pragma once
#include "engine/core/Component.h"

namespace MyGame {

// In the portrait layout, while the player drags the camera: creeps along z until it lines up with a point on screen.
class ScencePlanManager : public engine::Component {
public:
    bool b_moveCamera = false;

private:
    ObjectRef targetPoint;

    void OnFrame() override;

    static const engine::Class<ScencePlanManager> listed;
};

}  // namespace MyGame
