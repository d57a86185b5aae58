/*
 * Answers questions about a controller by searching its lists from the front, so the first match
 * counts.
 */
#include "engine/animation/Controller.h"

#include <algorithm>

namespace engine {

std::vector<AssetRef<Clip>> Controller::Clips() const
{
    std::vector<AssetRef<Clip>> clips;
    for (const State& state : states)
        if (state.clip && std::ranges::find(clips, state.clip) == clips.end()) clips.push_back(state.clip);
    return clips;
}

int Controller::StateNamed(std::string_view name) const
{
    const auto found = std::ranges::find(states, name, &State::name);
    return found == states.end() ? -1 : int(found - states.begin());
}

const Transition* Controller::Way(int from, std::string_view trigger) const
{
    // Kept only as a fallback: a transition from exactly this state wins, even when it stands
    // behind one from any state.
    const Transition* fromAny = nullptr;
    for (const Transition& way : transitions) {
        if (way.trigger != trigger) continue;
        if (way.from == from) return &way;
        if (way.from < 0 && !fromAny) fromAny = &way;
    }
    return fromAny;
}

}  // namespace engine
