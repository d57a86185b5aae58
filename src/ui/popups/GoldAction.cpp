/*
 * Runs an icon's flight as one routine with two legs, scatter and flight to the end point, then
 * hides the icon for reuse. A new ActionMe cancels the old routine and its tweens first.
 */
#include "ui/popups/GoldAction.h"

#include "engine/animation/Tween.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/text/Numbers.h"

namespace MyGame {

using namespace engine;

const Class<GoldAction> GoldAction::listed = Class<GoldAction>("GoldAction");

void GoldAction::ActionMe(const Flight& flight)
{
    StopRoutine(co_flight);
    Tween::StopAll(*object);
    co_flight = StartRoutine(FlightIE(flight));
}

// Flight is taken by value because the routine outlives the caller's argument.
Routine GoldAction::FlightIE(Flight flight)
{
    // Turns real into game seconds: at time scale 2, 0.4 becomes 0.8.
    const float pace = TimeScale();
    int rank = 0;
    ReadNumber(flight.target->GetName(), rank);
    const float scatter =
        pace * (flight._moveTime + float(rank) * flight._addWaitTime * float(RandomInt(4, 10)) * 0.1f);

    object->SetPosition(flight.v3_middle);
    Tween::Move(*object, flight.target->Position(), scatter);
    Tween::Scale(*object, flight._startScale, pace * flight._scaleTime);
    co_await Seconds(scatter);

    // Growing may outlast the scatter.
    Tween::StopAll(*object);
    Tween::Move(*object, flight.v3_end, pace * flight.flyTime).Ease(Ease::inQuad);
    Tween::Scale(*object, flight._startScale >= 2 ? 1 : 0.6f, pace * flight.flyTime);
    co_await Seconds(pace * flight.flyTime);
    EndSet();
}

}  // namespace MyGame
