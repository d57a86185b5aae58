#pragma once
#include <string>

#include "data/Numbers.h"
#include "data/Roles.h"

// How a role grows from level 1 to 50, and what one more copy of it is worth.
//
// A role at level 15, 30 or 50 has to break through before its next level; its breakthrough level then
// becomes that level.
namespace MyGame::Rules {

constexpr int MAX_CHARACTER_LEVEL = 50;
constexpr float everybodysHitPoints = 100;  // its weapon adds to them

bool NeedsBreakthrough(int level, int breakthroughLevel);
int ChipsOfNextStep(int level, int breakthroughLevel);  // the breakthrough that is due, else the next level

// What the step up to a level costs.
int RoleLevelGold(const TankDataClass& role, int _targetLevel);
int GetNeedChip(int _level);  // star chips

struct BreakthroughPrice {
    int stones = 0;
    int chips = 0;
};
BreakthroughPrice PriceOfBreakthrough(int level);  // nothing at a level without one

// The level from which further copies turn into gold instead of chips, once the last breakthrough is made.
constexpr int chipsOfRoleCopy = 3;
int RoleLevelCap(const TableRef<MyDataClass>& dataMy);
int GoldForFullRole(int quality);
bool IsFullRole(int level, int breakthroughLevel, int levelCap);
int ChipsToFullRole(int level, int breakthroughLevel, int levelCap);  // all that are still needed on the way there

struct RoleCopy {
    bool b_new = false;  // a new role: level 1, no talents, its default weapon
    int chips = 0;
    int gold = 0;
};
RoleCopy OneMoreRole(const TankDataClass& role, bool b_owned, int level, int breakthroughLevel, int levelCap);

// The key of the weapon that a new role carries: "3|0|0".
std::string DefaultWeapon(const TankDataClass& role);

}  // namespace MyGame::Rules
