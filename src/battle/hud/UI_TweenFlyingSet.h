#pragma once
#include <vector>

#include "engine/core/Component.h"

namespace MyGame {

// An icon out of the pool that flies in a curve to a counter, makes it shake and goes back. Positions are seen from
// its parent.
class UI_TweenFlyingSet : public engine::Component {
public:
    void ToMove(engine::Vec2 startV2, engine::Vec2 targetV2, const engine::Ref<engine::Object>& endObj = nullptr);

    static std::vector<engine::Vec3> CreateParabolicPath(engine::Vec2 start, engine::Vec2 end);  // three points

    float flyDuration = 2.5f;  // seconds from 1000 units on; shorter ways take less

private:
    engine::RoutineHandle co_flight;
    engine::Routine FlyIE(engine::Vec2 startV2, engine::Vec2 targetV2, engine::Ref<engine::Object> endObj);

    static const engine::Class<UI_TweenFlyingSet> listed;
};

}  // namespace MyGame
