/*
 * Moves its object from point to point along a route, one step a frame, and has it destroyed some
 * time after the last point is reached.
 */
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
    // True for an empty route, and after the last point while the delayed destruction is pending.
    if (_index >= waypoints.size()) return;

    const engine::Ref<engine::Object>& nowTarget = waypoints[_index];
    // Only marks with b_iAmSkill check their point. For the others the points must outlast the
    // mark, since nowTarget is used unchecked below.
    if (b_iAmSkill && (!nowTarget || !nowTarget->IsActive())) {
        object->Destroy();
        return;
    }

    constexpr float _disMin = 0.25f;  // squared distance at which the next point is its turn
    object->SetPosition(engine::MoveToward(object->Position(), nowTarget->Position(), _speed * engine::FrameTime()));
    const engine::Vec3 left = nowTarget->Position() - object->Position();
    // The index grows only within half a unit of the point, so the destruction is asked for once,
    // on arrival at the last one.
    if (glm::dot(left, left) < _disMin && ++_index == waypoints.size()) object->DestroyAfter(_deadLife);
}

}  // namespace MyGame
