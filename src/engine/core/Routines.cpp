#include "engine/core/Routines.h"

#include <array>
#include <new>
#include <vector>

#include "engine/core/Clock.h"
#include "engine/core/Component.h"
#include "engine/core/Log.h"

namespace engine {

namespace {

struct Started {
    std::coroutine_handle<Routine::promise_type> body;
    Component* owner = nullptr;
    uint32_t generation = 0;
    double due = 0;
    bool b_running = false;  // its code is on the stack now
    bool b_stopped = false;  // stopped from inside: ends at its next wait
};

}  // namespace

static auto& all = *new std::vector<Started>(1);  // slot 0 is nobody's; handles are tested until the very end
static std::vector<uint32_t> freeSlots;
static std::vector<RoutineHandle> waiting;  // in the order in which they began to wait

static const Component* resumedOwner = nullptr;  // of the routine whose code is running

RoutineHandle::operator bool() const { return Routines::IsRunning(*this); }

bool Routines::IsRunning(RoutineHandle routine)
{
    const Started& started = all[routine.slot];
    return started.body && started.generation == routine.generation && !started.b_stopped;
}

RoutineHandle Routines::Start(Component& owner, Routine routine)
{
    if (!owner.IsRunning()) {
        LogError("a routine of " + TypeName(typeid(owner)) + " of " + owner.object->GetName() +
                 " cannot start while it is off");
        return {};
    }
    if (freeSlots.empty()) {
        freeSlots.push_back(uint32_t(all.size()));
        all.emplace_back();
    }
    const uint32_t slot = freeSlots.back();
    freeSlots.pop_back();

    const uint32_t generation = all[slot].generation + 1;
    all[slot] = {std::exchange(routine.body, {}), &owner, generation};
    ++owner.routines;
    Run(slot);
    return {slot, generation};
}

void Routines::Run(uint32_t slot)
{
    const auto body = all[slot].body;
    all[slot].b_running = true;
    const Component* outer = std::exchange(resumedOwner, all[slot].owner);
    body.resume();  // may start others, so the list may have moved
    resumedOwner = outer;
    Started& started = all[slot];
    started.b_running = false;

    if (body.done() || started.b_stopped) {
        End(slot);
        return;
    }
    const Wait& wait = body.promise().wait;
    started.due = wait.seconds + (wait.kind == Wait::real ? RealTime() : GameTime());
    waiting.push_back({slot, started.generation});
}

void Routines::End(uint32_t slot)
{
    --all[slot].owner->routines;
    all[slot].owner = nullptr;
    std::exchange(all[slot].body, {}).destroy();
    freeSlots.push_back(slot);
}

void Routines::Stop(const Component& owner, RoutineHandle routine)
{
    if (!routine || all[routine.slot].owner != &owner) return;

    if (all[routine.slot].b_running)
        all[routine.slot].b_stopped = true;
    else
        End(routine.slot);
}

void Routines::StopOf(const Component& owner)
{
    for (uint32_t slot = 1; slot < all.size() && owner.routines > 0; ++slot)
        if (all[slot].owner == &owner) Stop(owner, {slot, all[slot].generation});
}

// One pass over those waiting now. Who waits again, or starts meanwhile, has its turn next time.
template <class Due>
void Routines::ResumeAll(Due due)
{
    static std::vector<RoutineHandle> now, kept;  // with their memory from frame to frame
    now.swap(waiting);
    waiting.clear();
    kept.clear();
    for (const RoutineHandle& routine : now) {
        if (!routine) continue;

        bool b_due = false;
        all[routine.slot].b_running = true;  // a condition may start others, and stop this one
        try {
            const Started& started = all[routine.slot];
            b_due = due(started, started.body.promise().wait);
        } catch (const std::exception& error) {
            LogCaught(all[routine.slot].owner, "Until", error.what());
            all[routine.slot].b_stopped = true;
        }
        Started& started = all[routine.slot];
        started.b_running = false;
        if (started.b_stopped)
            End(routine.slot);
        else if (b_due && !started.owner->IsCondemned())
            Run(routine.slot);
        else
            kept.push_back(routine);
    }
    kept.insert(kept.end(), waiting.begin(), waiting.end());
    waiting.swap(kept);
}

void Routines::Resume()
{
    ResumeAll([](const Started& started, const Wait& wait) {
        switch (wait.kind) {
            case Wait::frame:
                return true;
            case Wait::game:
                return IsDue(started.due, GameTime());
            case Wait::real:
                return IsDue(started.due, RealTime());
            case Wait::condition:
                return wait.test(wait.condition_);
            default:
                return false;
        }
    });
}

void Routines::ResumeSteps()
{
    ResumeAll([](const Started&, const Wait& wait) { return wait.kind == Wait::step; });
}

void Routines::ResumeEnds()
{
    ResumeAll([](const Started&, const Wait& wait) { return wait.kind == Wait::endOfFrame; });
}

// ---- the body of a routine

void Routine::promise_type::unhandled_exception()
{
    try {
        throw;
    } catch (const std::exception& error) {
        LogCaught(resumedOwner, "routine", error.what());
    }
}

// Frames of ended routines are kept by size, as the same few routines start again and again.
constexpr size_t frameStep = 64;
static auto& freeFrames = *new std::array<std::vector<void*>, 64>;  // for as long as a routine may end

void* Routine::promise_type::operator new(size_t size)
{
    const size_t group = (size + frameStep - 1) / frameStep;
    if (group >= freeFrames.size()) return ::operator new(size);
    if (freeFrames[group].empty()) return ::operator new(group* frameStep);
    void* memory = freeFrames[group].back();
    freeFrames[group].pop_back();
    return memory;
}

void Routine::promise_type::operator delete(void* memory, size_t size)
{
    const size_t group = (size + frameStep - 1) / frameStep;
    if (group >= freeFrames.size())
        ::operator delete(memory);
    else
        freeFrames[group].push_back(memory);
}

}  // namespace engine
