#include "battle/field/SmearMove.h"

#include "engine/core/Class.h"
#include "engine/core/Clock.h"

namespace MyGame {

const engine::Class<SmearMove> SmearMove::listed = engine::Class<SmearMove>("SmearMove")
                                                       .Field("b_iAmSkill", &SmearMove::b_iAmSkill)
                                                       .Field("_speed", &SmearMove::_speed)
                                                       .Field("_deadLife", &SmearMove::_deadLife);

void SmearMove::OnStep()
{
    if (_index >= waypoints.size()) return;

    const engine::Ref<engine::Object>& point = waypoints[_index];
    if (b_iAmSkill && (!point || !point->IsActive())) {
        object->Destroy();
        return;
    }

    constexpr float near = 0.5f;
    const engine::Vec3 way = point->Position() - object->Position();
    const float left = glm::length(way);
    const float step = std::min(_speed * engine::FrameTime(), left);
    if (left > 0) object->SetPosition(object->Position() + way * (step / left));
    if (left - step < near && ++_index == waypoints.size()) object->DestroyAfter(_deadLife);
}

}  // namespace MyGame
