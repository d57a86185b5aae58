/*
 * Keeps the ribbon's points as a queue with the newest in front: each step ages them, drops the
 * expired ones from the back and adds the object's position once it has moved far enough.
 * Switching off clears them.
 */
#include "engine/drawing/Trail.h"

#include "engine/drawing/ActiveList.h"

namespace engine {

const Class<Trail> Trail::listed = Class<Trail>("Trail")
                                       .Field("life", &Trail::life)
                                       .Field("width", &Trail::width)
                                       .Field("colour", &Trail::colour)
                                       .Field("bright", &Trail::b_bright);

void Trail::OnSwitchedOn() { ActiveList<Trail>::Add(*this); }

void Trail::OnSwitchedOff()
{
    ActiveList<Trail>::Remove(*this);
    Clear();
}

void Trail::Advance(float seconds)
{
    for (Point& point : points) point.age += seconds;
    while (!points.empty() && points.back().age >= life) points.pop_back();

    const Vec3 here = object->Position();
    constexpr float leastStep = 0.02f;
    // At rest the last point expires and a fresh one replaces it.
    if (points.empty() || glm::distance(points.front().position, here) > leastStep) points.push_front({here, 0});
}

}  // namespace engine
