/*
 * Moves the tiers of a book entry from closed to reached by progress, and from reached to awakened
 * by hand.
 */
#include "rules/HandBook.h"

#include <algorithm>

namespace MyGame::Rules {

static void Open(BookTiers& tiers, const BookTiers& needs, int progress)
{
    // Only closed tiers change, so repeating a progress never takes an awakened tier back.
    for (size_t tier = 0; tier < tiers.size(); tier++)
        if (needs[tier] == progress && tiers[tier] == closed) tiers[tier] = reached;
}

// No breakthrough brings 40: that tier opens through the one above it.
void OpenRoleTier(BookTiers& tiers, int progress) { Open(tiers, {1, 30, 40, 50}, progress); }
int BreakthroughOfTier(int tier) { return tier < 2 ? 30 : 50; }
void OpenTalentTier(BookTiers& tiers, int star) { Open(tiers, {1, 2, 3, 4}, star); }

// A tier counts as reached if it or one above it is: awakening tier 1 of {0, 0, 1, 0} gives {1, 2,
// 1, 0}. Tiers below that are already awakened stay so.
bool AwakenTier(BookTiers& tiers, int tier)
{
    if (tier < 0 || tier >= int(tiers.size())) return false;
    if (std::all_of(tiers.begin() + tier, tiers.end(), [](int state) { return state == closed; })) return false;

    for (int below = 0; below < tier; below++) tiers[below] = std::max<int>(tiers[below], reached);
    tiers[tier] = awakened;
    return true;
}

}  // namespace MyGame::Rules
