#include "ui/popups/RewardGoal.h"

#include "engine/core/Class.h"
#include "engine/drawing/ActiveList.h"
#include "engine/ui/Canvas.h"

namespace MyGame {

using namespace engine;

const Class<RewardGoal> RewardGoal::listed = Class<RewardGoal>("RewardGoal").Field("item", &RewardGoal::item);

void RewardGoal::OnSwitchedOn() { ActiveList<RewardGoal>::Add(*this); }
void RewardGoal::OnSwitchedOff() { ActiveList<RewardGoal>::Remove(*this); }

// A panel with counters of its own covers the lobby's, unless these were lifted above it.
ObjectRef RewardGoal::Seen(int item)
{
    ObjectRef front;
    for (const RewardGoal* goal : ActiveList<RewardGoal>::all) {
        if (goal->item != item || !IsOnScreen(*goal->object)) continue;
        const auto order = [](const Object& counter) { return counter.GetInParents<Canvas>()->order; };
        if (!front || order(*goal->object) > order(*front)) front = goal->object;
    }
    return front;
}

}  // namespace MyGame
