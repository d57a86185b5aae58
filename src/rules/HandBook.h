#pragma once
#include <array>

// The collection book: four tiers for each role and talent, reached by progress and awakened by hand.
namespace MyGame::Rules {

enum BookTier { closed = 0, reached = 1, awakened = 2 };
using BookTiers = std::array<int, 4>;

// Progress of a role is 1 once it is owned, then its breakthrough level; of a talent, its star.
// Only the tier of exactly this progress opens.
void OpenRoleTier(BookTiers& tiers, int progress);
int BreakthroughOfTier(int tier);  // the level of the one that opens it
void OpenTalentTier(BookTiers& tiers, int star);

// A reached tier opens those below it. False, and nothing changed, for a tier out of reach.
bool AwakenTier(BookTiers& tiers, int tier);

}  // namespace MyGame::Rules
