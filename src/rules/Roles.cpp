/*
 * Rules for raising a role: what the next step costs in gold and chips, when a breakthrough has to
 * come first, and what a further copy is worth. A role is full at the level cap once no
 * breakthrough is due. ChipsToFullRole walks the same steps that ChipsOfNextStep prices.
 */
#include "rules/Roles.h"

#include <algorithm>

#include "rules/Cells.h"

namespace MyGame::Rules {

namespace {
struct Breakthrough {
    int level;
    BreakthroughPrice price;
};
}  // namespace
constexpr Breakthrough breakthroughs[] = {{15, {30, 50}}, {30, {40, 100}}, {50, {50, 150}}};

// True only at exactly level 15, 30 or 50, until breakthroughLevel has caught up. Other levels get
// an empty price and need none.
bool NeedsBreakthrough(int level, int breakthroughLevel)
{
    return breakthroughLevel < level && PriceOfBreakthrough(level).chips > 0;
}

int ChipsOfNextStep(int level, int breakthroughLevel)
{
    // GetNeedChip expects the level to be reached, hence the plus 1: from level 9 it is asked for
    // 10 and gives 10 chips.
    return NeedsBreakthrough(level, breakthroughLevel) ? PriceOfBreakthrough(level).chips : GetNeedChip(level + 1);
}

static int GetBaseExp(int _targetLevel, const TankDataClass& tankData)
{
    return NumberAt(tankData.expBase, std::clamp(_targetLevel / 10, 0, 4));
}

// Begins anew one level after the base has changed.
static int GetOneUpExp(int _targetLevel, const TankDataClass& tankData)
{
    // Level 20 still takes growth entry 1, nine times, though its base is already entry 2; level
    // 21 takes growth entry 2 zero times. From 41 on the entry stays 4 and the factor keeps
    // growing, to 19 at level 60.
    const int band = std::clamp((_targetLevel - 1) / 10, 0, 4);
    return NumberAt(tankData.expGrowing, band) * (_targetLevel - 1 - 10 * band);
}

int RoleLevelGold(const TankDataClass& role, int _targetLevel)
{
    return GetBaseExp(_targetLevel, role) + GetOneUpExp(_targetLevel, role);
}

int GetNeedChip(int _level)
{
    struct Band {
        int below, chips;
    };
    constexpr Band bands[] = {{10, 5},  {20, 10}, {30, 15},  {50, 25},  {60, 50},
                              {70, 65}, {80, 85}, {90, 105}, {100, 130}};
    // The first match wins, so the bands must stay in rising order. The bound itself belongs to
    // the next band: 9 costs 5, 10 costs 10.
    for (const Band& band : bands)
        if (_level < band.below) return band.chips;
    return 150;
}

BreakthroughPrice PriceOfBreakthrough(int level)
{
    for (const Breakthrough& step : breakthroughs)
        if (step.level == level) return step.price;
    return {};
}

int RoleLevelCap(const TableRef<MyDataClass>& dataMy) { return int(dataMy[MyLine::levelCap]._count); }

int GoldForFullRole(int quality)
{
    constexpr int gold[] = {500, 2000, 5000, 10000, 15000};
    return quality >= 0 && quality < int(std::size(gold)) ? gold[quality] : 500;
}

// At a cap of 50 the breakthrough of level 50 still has to be made.
bool IsFullRole(int level, int breakthroughLevel, int levelCap)
{
    return level >= levelCap && !NeedsBreakthrough(level, breakthroughLevel);
}

// Every pass either makes the breakthrough due or gains a level, so the loop ends. From level 8 to
// a cap of 10 it adds 5 and 10, 15 in all.
int ChipsToFullRole(int level, int breakthroughLevel, int levelCap)
{
    int chips = 0;
    while (!IsFullRole(level, breakthroughLevel, levelCap)) {
        // Has to be added before the state changes, as the price depends on the step about to be
        // made.
        chips += ChipsOfNextStep(level, breakthroughLevel);
        if (NeedsBreakthrough(level, breakthroughLevel))
            breakthroughLevel = level;
        else
            ++level;
    }
    return chips;
}

RoleCopy OneMoreRole(const TankDataClass& role, bool b_owned, int level, int breakthroughLevel, int levelCap)
{
    if (!b_owned) return {.b_new = true};
    if (IsFullRole(level, breakthroughLevel, levelCap)) return {.gold = GoldForFullRole(int(role.quality))};
    return {.chips = chipsOfRoleCopy};
}

// A weapon key, whose first two parts UI_WeaponHead reads as table line and quality, here quality
// 0.
std::string DefaultWeapon(const TankDataClass& role) { return std::to_string(role.weaponLine) + "|0|0"; }

}  // namespace MyGame::Rules
