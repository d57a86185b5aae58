/*
 * Plays the states of a controller on an object: time runs through a state's clip, poses are
 * written, clip events are called, and triggers or the clip's end lead to another state.
 * Animators::Advance goes through the running list for one mode at a time and lets the fitting
 * animators step. Called events may switch animators, states or controllers, so the code leaves
 * empty places in the list, counts entries into states and holds on to the controller in use.
 */
#include "engine/animation/Animator.h"

#include <algorithm>

#include "engine/animation/Animators.h"
#include "engine/core/Clock.h"
#include "engine/core/ClockState.h"
#include "engine/core/Log.h"

namespace engine {

const Class<Animator> Animator::listed = Class<Animator>("Animator")
                                             .Field("controller", &Animator::controller)
                                             .Field("b_physics", &Animator::b_physics)
                                             .Operation("SetTrigger", &Animator::SetTrigger)
                                             .Operation("Play", &Animator::Play);

// ---- triggers, floats and states

void Animator::SetTrigger(const std::string& trigger)
{
    if (!CanWork()) return;
    // Takes an earlier one out first, so a name is queued once at most and moves to the back.
    ResetTrigger(trigger);
    triggers.emplace_back(trigger);
}

void Animator::ResetTrigger(const std::string& trigger) { std::erase(triggers, trigger); }
void Animator::ResetTriggers() { triggers.clear(); }

void Animator::SetFloat(const std::string& name, float value)
{
    if (!CanWork()) return;
    const auto found = std::ranges::find(floats, name, &NamedFloat::name);
    (found == floats.end() ? floats.emplace_back(NamedFloat{name}) : *found).value = value;
}

float Animator::GetFloat(const std::string& name) const
{
    const auto found = std::ranges::find(floats, name, &NamedFloat::name);
    // A float that was never set reads as 1, so a state with a named speed runs at normal pace
    // until someone sets it.
    return found == floats.end() ? 1 : found->value;
}

void Animator::Play(const std::string& name)
{
    if (!CanWork()) return;
    const int wanted = controller->StateNamed(name);
    if (wanted >= 0) Enter(wanted);
}

const std::string& Animator::StateName() const
{
    static const std::string none;
    return controller && state >= 0 ? controller->states[state].name : none;
}

float Animator::NormalisedTime() const
{
    if (!controller || state < 0) return 0;
    const AssetRef<Clip>& clip = controller->states[state].clip;
    // The whole part is the rounds played, the rest the place in the clip: 2 rounds and 0.5 of 2
    // seconds give 2.25.
    return float(rounds + (clip && clip->length > 0 ? time / clip->length : 0));
}

void Animator::SetController(AssetRef<Controller> newController)
{
    const AssetRef<Controller> before = controller;  // the pose still looks at its clips
    Rebind();
    controller = std::move(newController);
}

void Animator::Rebind()
{
    pose.Begin(*object, nullptr);
    triggers.clear();
    // No state: the next Advance enters state 0 from its beginning.
    state = -1;
}

bool Animator::IsInitialised() const { return IsRunning() && controller; }

void Animator::Fire(const Object& object, const std::string& trigger)
{
    const Ref<Animator> animator = object.Get<Animator>();
    if (!animator) return;
    animator->SetEnabled(true);
    animator->SetTrigger(trigger);
}

void Animator::OnSwitchedOn() { Animators::running.push_back(this); }

void Animator::OnSwitchedOff()
{
    // Leaves an empty place instead of closing the gap, as Animators::Advance may be in the middle
    // of the list by index; it removes the empty ones at its end.
    std::ranges::replace(Animators::running, this, nullptr);
    if (!object->IsActive() && !object->IsCondemned()) Rebind();
}

// ---- playing

std::vector<Animator*> Animators::running;

void Animators::PrefetchAfter(size_t index)
{
    if (index + 8 >= running.size()) return;
    Prefetch(running[index + 8], sizeof(Animator));
    if (TheClock().StepFollows()) return;  // only the last one writes the poses
    if (const Animator* later = running[index + 4]) later->pose.PrefetchHolds();
    if (const Animator* later = running[index + 2]) later->pose.PrefetchParts();
}

void Animators::Advance(AnimatorMode mode)
{
    // By index: events may switch others on and off.
    for (size_t i = 0; i < running.size(); ++i) {
        if (mode == AnimatorMode::physics) PrefetchAfter(i);
        Animator* animator = running[i];
        if (!animator || !animator->controller || animator->IsCondemned()) continue;
        if (animator->b_physics == (mode == AnimatorMode::physics))
            Guarded(&*animator, "Advance", [&] { animator->Advance(FrameTime()); });
    }
    std::erase(running, nullptr);
}

void Animator::Advance(double seconds)
{
    if (controller->states.empty()) return;
    if (state < 0) Enter(0);
    if (!triggers.empty()) UseTriggers();

    // More than one round only when a clip ends within this time. A clip may switch off the object itself.
    for (int i = 0; i < 100 && state >= 0; ++i) {
        const State& now = controller->states[state];
        if (!now.clip && now.next < 0) return;  // as most panels are
        const double length = now.clip ? now.clip->length : 0;
        time += seconds * (now.speed.empty() ? 1 : std::max(GetFloat(now.speed), 0.f));
        const bool b_over = IsDue(length, time);
        const double beyond = std::max(time - length, 0.0);
        // With a length of 1 and a time of 1.05, the pose and the events are done at 1, and the
        // 0.05 beyond goes into the next round or state.
        if (b_over) time = length;
        const bool b_calls =
            now.clip && nextEvent < now.clip->events.size() && IsDue(now.clip->events[nextEvent].time, time);
        const AssetRef<Controller> playing = b_calls || b_over ? controller : nullptr;  // what is called may change it
        if (now.clip) {
            // Of the steps of one frame only the last is seen. An event may ask where a muzzle is.
            if (b_calls || b_over || !TheClock().StepFollows()) pose.Write(float(time));
            if (b_calls && !CallEvents(*now.clip)) return;
        }
        if (!b_over) return;

        // Needs a length, as a loop over no time would never use any up.
        if (now.b_loop && length > 0) {
            ++rounds;
            nextEvent = 0;
            time = beyond;
        } else if (now.next >= 0) {
            Enter(now.next);
            time = beyond;
        } else {
            return;
        }
        // The step is already in time, so a further round mustn't add it again.
        seconds = 0;
    }
}

void Animator::UseTriggers()
{
    for (size_t i = 0; i < triggers.size();) {
        const Transition* way = controller->Way(state, triggers[i]);
        // A trigger without a way from this state stays queued for a later one.
        if (!way) {
            ++i;
            continue;
        }
        triggers.erase(triggers.begin() + i);
        Enter(way->to);
        i = 0;  // an older one may lead on from here
    }
}

void Animator::Enter(int newState)
{
    state = newState;
    time = 0;
    rounds = 0;
    nextEvent = 0;
    // Lets CallEvents notice a new entry even when the same state is entered again.
    ++entered;
    pose.Begin(*object, controller->states[state].clip.get());
}

bool Animator::CallEvents(const Clip& clip)
{
    const uint32_t before = entered;
    while (nextEvent < clip.events.size() && IsDue(clip.events[nextEvent].time, time)) {
        // Moved on before the call, as Enter sets nextEvent to 0 and that must stand.
        const ClipEvent& event = clip.events[nextEvent++];
        // A copy, since an operation may add or remove components.
        for (Component* component : std::vector(object->Components())) {
            const OperationInfo* operation = component->GetClass().Operation(event.operation);
            if (operation)
                Guarded(&*component, event.operation.c_str(), [&] { operation->call(*component, event.argument); });
        }
        // Rebind sets state to -1 without counting an entry, so both are checked. The false tells
        // Advance to stop, because its clip may no longer be the one playing.
        if (entered != before || state < 0 || IsCondemned()) return false;
    }
    return true;
}

}  // namespace engine
