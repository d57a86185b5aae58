/*
 * Adds roles to the account and keeps their levels, TuPo levels and star chips in maps keyed by
 * chKey. AddRole is the entry: a first copy creates the role, further ones become chips or gold.
 * Whether a role is owned is decided by haveChList, not by the maps.
 */
#include <algorithm>

#include "account/player/SaveManager.h"
#include "rules/Roles.h"

namespace MyGame {

// Ownership is checked anew for each copy: three copies of a new role create it once and turn the
// other two into chips or gold. The returned Reward holds the totals.
Reward SaveManager::AddRole(int chKey, int copies)
{
    Reward added = Reward::OfRole(chKey, copies);
    for (; copies > 0; --copies) {
        if (std::ranges::count(haveChList, chKey))
            AddRoleChip(added);
        else
            CreatRole(chKey);
    }
    Action_RoleChanged(chKey);
    return added;
}

// Call it only for a role that is not owned; a second call would list it twice and reset its
// levels and chips.
void SaveManager::CreatRole(int chKey)
{
    haveChList.push_back(chKey);
    dic_ChKey_Level[chKey] = 1;
    dic_ChKey_TuPoLevel[chKey] = 0;
    dic_ChKey_StarChips[chKey] = 0;
    dic_ChKey_TalentIDs[chKey] = {-1, -1, -1};
    dic_ChKey_firstGetDate[chKey] = DashTimeFixToSlashTime(GetNowJetTime());
    SavedHeroStoreWeaponData(chKey);
    Rules::OpenRoleTier(dicHandBook_Type_Line_QIDOrStatus["role"][chKey], 1);
    Action_BookTierReached("role", chKey);
}

void SaveManager::AddRoleChip(Reward& added)
{
    const int chKey = added.line;
    const Rules::RoleCopy copy = Rules::OneMoreRole(dataTankM[chKey], true, Get_ChKey_Level(chKey),
                                                    Get_ChKey_TuPoLevel(chKey), Rules::RoleLevelCap(dataMyM));
    if (copy.chips > 0) Set_ChKey_StarChips(chKey, copy.chips, true);
    added.chips += copy.chips;
    if (copy.gold <= 0) return;
    SetItemToLocal(Item::gold, copy.gold, true);
    // Gold adds up over the copies: two that pay 100 each show a worth of 200.
    added.worth = {Item::gold, added.worth.count + copy.gold};
}

int SaveManager::GetTankQuality(int _tankLine) const { return int(dataTankM[_tankLine].quality); }

int SaveManager::Get_ChKey_Level(int chKey) const { return ValueOr(dic_ChKey_Level, chKey, 1); }
// Reading with [] stores a 0 for a role that has no entry yet.
int SaveManager::Get_ChKey_TuPoLevel(int _tankLine) const { return dic_ChKey_TuPoLevel[_tankLine]; }
int SaveManager::Get_ChKey_StarChips(int chKey) const { return ValueOr(dic_ChKey_StarChips, chKey, 0); }

void SaveManager::Set_ChKey_Level(int chKey, int _level) { dic_ChKey_Level[chKey] = _level; }

void SaveManager::Set_ChKey_TuPoLevel(int _tankLine, int _level)
{
    dic_ChKey_TuPoLevel[_tankLine] = _level;
    Rules::OpenRoleTier(dicHandBook_Type_Line_QIDOrStatus["role"][_tankLine], _level);
    Action_BookTierReached("role", _tankLine);
}

void SaveManager::Set_ChKey_StarChips(int chKey, int _chip, bool b_Add)
{
    // Chips cannot be taken from a role without an entry. Otherwise the count stops at 0: 5 chips
    // less 8 leave 0.
    if (!b_Add && !dic_ChKey_StarChips.contains(chKey)) return;
    dic_ChKey_StarChips[chKey] = std::max(Get_ChKey_StarChips(chKey) + (b_Add ? _chip : -_chip), 0);
}

int SaveManager::ChipsOfNextStep(int chKey) const
{
    return Rules::ChipsOfNextStep(Get_ChKey_Level(chKey), Get_ChKey_TuPoLevel(chKey));
}

bool SaveManager::B_ChKey_IsMaxLevel(int chKey) const { return Get_ChKey_Level(chKey) >= Rules::RoleLevelCap(dataMyM); }

int SaveManager::GetFullStarItem(int _tankLine) const { return Rules::GoldForFullRole(GetTankQuality(_tankLine)); }

bool SaveManager::B_ChKey_IsMaxLevelAndMaxTupo(int chKey) const
{
    return Rules::IsFullRole(Get_ChKey_Level(chKey), Get_ChKey_TuPoLevel(chKey), Rules::RoleLevelCap(dataMyM));
}

bool SaveManager::B_IsGroundTank(int _chKey) const { return dataTankM[_chKey].place == Place::Ground; }

int SaveManager::Get_ChKey_InBattleLevel(int _tankLine) const
{
    // The first request stores level 1, and later ones return whatever is stored.
    return dic_ChKey_BattleLevel.try_emplace(_tankLine, 1).first->second;
}

}  // namespace MyGame
