/*
 * Remembers a world rotation of its own and moves it towards the parent's in each late step.
 */
#include "engine/animation/TurnAfter.h"

#include <cmath>

#include "engine/core/Class.h"
#include "engine/core/Clock.h"

namespace engine {

const Class<TurnAfter> TurnAfter::listed = Class<TurnAfter>("TurnAfter").Field("pace", &TurnAfter::pace);

void TurnAfter::OnSwitchedOn() { shown = object->Parent()->Rotation(); }

void TurnAfter::OnLate()
{
    const Quat wanted = object->Parent()->Rotation();
    // A quaternion and its negative are the same turn, hence the absolute value.
    const bool b_there = std::abs(glm::dot(shown, wanted)) > 0.99999f;
    // The exponential keeps the pace independent of the frame rate: at pace 4, a frame of 0.016
    // seconds covers about 6% of the rest.
    shown = b_there ? wanted : glm::slerp(shown, wanted, 1 - std::exp(-pace * FrameTime()));
    object->SetRotation(shown);
}

}  // namespace engine
