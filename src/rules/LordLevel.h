#pragma once
#include <cstdint>

#include "rules/Items.h"

// The player's own level, 0 to 29, from the lord experience collected. Screens show it plus 1.
namespace MyGame::Rules {

constexpr int topLordLevel = 29;
constexpr ItemCount lordLevelReward[] = {{Item::diamonds, 50}, {Item::stamina, 5}};

int LordLevel(int64_t experience);

// Experience that leads to this level from the one before; 0 outside 1 to 30.
int GetLevelExpRequirement(int level);

}  // namespace MyGame::Rules
