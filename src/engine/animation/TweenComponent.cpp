/*
 * Plays one tween described by scene data on the component's own object. The first Restart finds
 * the starter for the kind in a table, builds a kept tween from the fields and holds on to it;
 * later calls replay that same tween. Switching the object on or off and SetActive all end in
 * Restart or Pause, and destruction stops the tween.
 */
#include "engine/animation/TweenComponent.h"

#include <algorithm>

#include "engine/core/Class.h"
#include "engine/core/Log.h"

namespace engine {

const Class<TweenComponent> TweenComponent::listed = Class<TweenComponent>("TweenComponent")
                                                         .Field("kind", &TweenComponent::kind)
                                                         .Field("goal", &TweenComponent::goal)
                                                         .Field("goalColour", &TweenComponent::goalColour)
                                                         .Field("seconds", &TweenComponent::seconds)
                                                         .Field("delay", &TweenComponent::delay)
                                                         .Field("ease", &TweenComponent::ease)
                                                         .Field("loops", &TweenComponent::loops)
                                                         .Field("b_backAndForth", &TweenComponent::b_backAndForth)
                                                         .Field("b_active", &TweenComponent::b_active)
                                                         .Operation("Restart", &TweenComponent::Restart)
                                                         .Operation("Pause", &TweenComponent::Pause);

namespace {
struct TweenKind {
    std::string_view name;
    Tween (*start)(Object& object, const TweenComponent& data);
};
}  // namespace
static const TweenKind kinds[] = {
    {"move",
     [](Object& object, const TweenComponent& data) {
         // The goal is an offset, added once when the tween is built: an object at x 100 with a
         // goal of 20 heads for 120, on replays too. A UI object moves by its anchored position
         // and so uses two axes.
         return object.HasRect() ? Tween::MoveAnchored(object, object.Anchored() + Vec2(data.goal), data.seconds)
                                 : Tween::MoveLocal(object, object.LocalPosition() + data.goal, data.seconds);
     }},
    {"turn", [](Object& object, const TweenComponent& data) { return Tween::TurnBy(object, data.goal, data.seconds); }},
    {"scale", [](Object& object, const TweenComponent& data) { return Tween::Scale(object, data.goal, data.seconds); }},
    {"alpha",
     [](Object& object, const TweenComponent& data) { return Tween::Alpha(object, data.goal.x, data.seconds); }},
    {"colour",
     [](Object& object, const TweenComponent& data) { return Tween::Colour(object, data.goalColour, data.seconds); }},
    {"shake",
     [](Object& object, const TweenComponent& data) {
         return Tween::ShakePosition(object, data.seconds, {.strength = data.goal.x});
     }},
    {"punch",
     [](Object& object, const TweenComponent& data) { return Tween::PunchScale(object, data.goal, data.seconds); }},
};

void TweenComponent::Restart()
{
    // Fields are read only on this first pass, so changing them afterwards leaves the built tween
    // as it is.
    if (!b_begun) {
        const auto found = std::ranges::find(kinds, kind, &TweenKind::name);
        // Thrown before b_begun is set, so a later call looks the kind up again.
        if (found == std::end(kinds)) throw Error("there is no tween of the kind " + kind);
        // Keep lets the tween rest at its end instead of finishing, which the replay below relies
        // on.
        tween = found->start(*object, *this).Delay(delay).Ease(ease).Keep();
        // Back and forth counts each way as one loop: 2 goes there and back, 1 only there.
        b_backAndForth ? tween.BackAndForth(loops) : tween.Loop(loops);
        b_begun = true;
    }
    tween.Restart();
}

void TweenComponent::Pause() { tween.Pause(); }

void TweenComponent::SetActive(bool active)
{
    // Stored as well as acted on, because OnSwitchedOn consults it the next time the object comes
    // on.
    b_active = active;
    active ? Restart() : Pause();
}

void TweenComponent::SetActive(const Object& object, bool active)
{
    if (const auto found = object.Get<TweenComponent>()) found->SetActive(active);
}

void TweenComponent::OnSwitchedOn()
{
    // Begins again from the start value rather than resuming where OnSwitchedOff paused it.
    if (b_active) Restart();
}
void TweenComponent::OnSwitchedOff() { Pause(); }
void TweenComponent::OnDestroyed() { tween.Stop(); }

}  // namespace engine
