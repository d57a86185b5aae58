/*
 * Answers what a role's next step costs and whether it can be paid, by putting the player's levels
 * and stock from SaveManager into the formulas of Rules. It only asks and compares; nothing is
 * paid or raised here.
 */
#include "progression/roles/CharacterUpgradeManager.h"

#include "account/player/SaveManager.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "rules/Roles.h"

namespace MyGame {

engine::Ref<CharacterUpgradeManager> CharacterUpgradeManager::me;

const engine::Class<CharacterUpgradeManager> CharacterUpgradeManager::listed =
    engine::Class<CharacterUpgradeManager>("CharacterUpgradeManager").Static("me", &CharacterUpgradeManager::me);

bool CharacterUpgradeManager::IsBreakthroughLevel(int level, int _chKey) const
{
    return Rules::NeedsBreakthrough(level, SaveManager::me->Get_ChKey_TuPoLevel(_chKey));
}

bool CharacterUpgradeManager::CanBreakthroughCharacter(int _chKey) const
{
    const int level = SaveManager::me->Get_ChKey_Level(_chKey);
    // The order matters: prices are looked up only when a breakthrough is due, as the lookup logs
    // an error at a level that has none.
    return IsBreakthroughLevel(level, _chKey) && HasEnoughResourcesForBreakthrough(_chKey, level);
}

bool CharacterUpgradeManager::HasEnoughResourcesForBreakthrough(int _chKey, int currentLevel) const
{
    // Stones come from the player's common stock, chips are counted for this role alone; both must
    // suffice.
    return SaveManager::me->CanPay({Item::breakthroughStone, _BreakthNeedTuPoShi(currentLevel)}) &&
           SaveManager::me->Get_ChKey_StarChips(_chKey) >= _BreakthNeedChip(currentLevel);
}

static Rules::BreakthroughPrice BreakthroughPriceAt(int level)
{
    const Rules::BreakthroughPrice price = Rules::PriceOfBreakthrough(level);
    // A price of 0 chips is the sign that this level has no breakthrough. It is logged, and the
    // price is still returned.
    if (price.chips == 0)
        engine::LogError("CharacterUpgradeManager: no breakthrough at level " + std::to_string(level));
    return price;
}

int CharacterUpgradeManager::_BreakthNeedTuPoShi(int currentLevel) const
{
    return BreakthroughPriceAt(currentLevel).stones;
}

int CharacterUpgradeManager::_BreakthNeedChip(int currentLevel) const
{
    return BreakthroughPriceAt(currentLevel).chips;
}

int CharacterUpgradeManager::GetNextLevelNeedChip(int _chKey) const
{
    // Prices go by the level to be reached: a role at level 9 asks for that of 10.
    return Rules::GetNeedChip(SaveManager::me->Get_ChKey_Level(_chKey) + 1);
}

int CharacterUpgradeManager::GetNextLevelNeedEXP(int _chKey) const
{
    return Rules::RoleLevelGold(SaveManager::me->dataTankM[_chKey], SaveManager::me->Get_ChKey_Level(_chKey) + 1);
}

}  // namespace MyGame
