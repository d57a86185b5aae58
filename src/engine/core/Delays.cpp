/*
 * Keeps all waiting calls in one list, latest first, so that the next one is taken cheaply from
 * the end. Run takes due calls one by one and drops those whose owner has gone.
 */
#include "engine/core/Delays.h"

#include <algorithm>
#include <vector>

#include "engine/core/Clock.h"
#include "engine/core/Log.h"

namespace engine::Delays {

static std::vector<Call> calls;  // the next one last
static int lastId = 0;

int Add(Thing& owner, const Ref<Object>& object, float gameSeconds, std::string operation, std::function<void()> run)
{
    const double time = GameTime() + gameSeconds;
    // Equal times keep their order of adding: with 5, 3, 1 waiting, a new 3 goes before the old 3
    // and so runs after it.
    const auto later = std::ranges::find_if(calls, [=](const Call& call) { return call.time <= time; });
    calls.insert(later, {++lastId, time, owner, object, std::move(operation), std::move(run)});
    return lastId;
}

void Cancel(const std::function<bool(const Call&)>& which) { std::erase_if(calls, which); }

void Run()
{
    const int lastBefore = lastId;  // what these calls add waits for the next frame
    for (;;) {
        const auto next = std::find_if(calls.rbegin(), calls.rend(), [=](const Call& c) { return c.id <= lastBefore; });
        if (next == calls.rend() || !IsDue(next->time, GameTime())) return;

        // Taken out before it runs, since the call may itself add or cancel delays and so change
        // the list.
        const Call call = std::move(*next);
        calls.erase(std::next(next).base());
        if (call.owner) Guarded(call.owner.Get(), call.operation.empty() ? "Delay" : call.operation.c_str(), call.run);
    }
}

void Clear() { calls.clear(); }

}  // namespace engine::Delays
