/*
 * Passes a component's requests on to Lifecycle, Routines and Delays, with the component as their
 * owner. Only the on/off flag is changed here, and a real change is settled at once, so its hooks
 * may run inside SetEnabled.
 */
#include "engine/core/Component.h"

#include "engine/core/Delays.h"
#include "engine/core/Lifecycle.h"
#include "engine/core/Log.h"
#include "engine/core/Routines.h"

namespace engine {

void Component::SetEnabled(bool enabled)
{
    if (enabled == b_enabled) return;
    b_enabled = enabled;
    Lifecycle::SettleComponent(*this);
}

RoutineHandle Component::StartRoutine(Routine routine) { return Routines::Start(*this, std::move(routine)); }
void Component::StopRoutine(RoutineHandle routine) { Routines::Stop(*this, routine); }
void Component::StopAllRoutines() { Routines::StopOf(*this); }

void Component::Destroy() { Lifecycle::Condemn(*this); }

int Component::Delay(float gameSeconds, std::string_view operation)
{
    const OperationInfo* found = type->Operation(operation);
    if (!found) throw Error(type->name + " has no operation " + std::string(operation));
    // The closure holds bare pointers; Delays tests the owner before it runs a call, so `this` is
    // not used after the component has gone.
    return Delays::Add(*this, object, gameSeconds, found->name, [this, found] { found->call(*this, {}); });
}

int Component::Delay(float gameSeconds, std::function<void()> call)
{
    return Delays::Add(*this, object, gameSeconds, {}, std::move(call));
}

void Component::CancelDelay(int delay)
{
    // A number alone is not enough: a component cannot cancel a delay of another owner.
    Delays::Cancel([=, this](const Delays::Call& call) { return call.id == delay && call.owner == Ref<Thing>(*this); });
}

void Component::CancelDelay(std::string_view operation)
{
    // Plain functions are stored under an empty name, so an empty operation cancels all of this
    // component's plain ones.
    Delays::Cancel(
        [=, this](const Delays::Call& call) { return call.operation == operation && call.owner == Ref<Thing>(*this); });
}

void Component::CancelDelays()
{
    Delays::Cancel([this](const Delays::Call& call) { return call.owner == Ref<Thing>(*this); });
}

}  // namespace engine
