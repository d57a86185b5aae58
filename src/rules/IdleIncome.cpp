/*
 * Computes idle income per minute from linear formulas that hold for three minutes.
 */
#include "rules/IdleIncome.h"

#include <cmath>

namespace MyGame::Rules {

// Cuts to a whole before dividing: 10 levels won give 13.125 gold, cut to 13, a third of which
// rounds to 4.
static int PerMinute(float perThreeMinutes) { return int(std::lrint(std::trunc(perThreeMinutes) / 3.0f)); }

int IdleGold(int levelsWon) { return PerMinute(float(levelsWon) * 0.625f + 6.875f); }
int IdleExperience(int levelsWon) { return PerMinute(float(levelsWon) * 0.25f + 2.75f); }

}  // namespace MyGame::Rules
