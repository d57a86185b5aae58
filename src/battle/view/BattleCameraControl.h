#pragma once
#include <optional>
#include "engine/Names.h"
#include "engine/core/Component.h"

namespace MyGame {

class ScencePlanManager;

// On the camera: a finger drags it along the field. Only in the portrait layout, which the game does not use.
class BattleCameraControl : public engine::Component {
public:
    void MoveToLeftEnd() { object->SetLocalPosition({engine::Vec2(object->LocalPosition()), _max_lef}); }

private:
    float _max_lef = -2, _max_right = -23;  // the ends of its way, on the local z axis
    float _moveSpeed = 0.02f;
    float smoothSpeed = 5;
    engine::Ref<engine::Canvas> canvas_Trend;  // hidden during a drag
    engine::Ref<ScencePlanManager> scencePlanManager;

    std::optional<float> fingerBeginX;  // of the present stretch; none without a drag

    void OnFrame() override;
    void Move(float direction);
    void SetDragging(bool b_dragging);

    static const engine::Class<BattleCameraControl> listed;
};

}  // namespace MyGame
