#pragma once
#include <cstdint>

#include "rules/Items.h"

// The player's own level, 0 to 29, from the lord experience collected. Screens show it plus 1.
namespace MyGame::Rules {

constexpr int topLordLevel = 29;
constexpr int _lordLevelUpGet_diamond = 50, _lordLevelUpGet_tili = 5;  // "tili" is stamina
constexpr ItemCount lordLevelReward[] = {{Item::diamonds, _lordLevelUpGet_diamond},
                                         {Item::stamina, _lordLevelUpGet_tili}};

int LordLevel(int64_t experience);

// Experience that leads to this level from the one before; 0 outside 1 to 30.
int GetLevelExpRequirement(int level);

}  // namespace MyGame::Rules
