/*
 * Books goods into an account and lists them for answers. Give hands each kind to its own
 * function, the functions of Rules decide what one more copy is worth, and the result is added
 * here. Gold and experience that come from surplus copies pass through GiveItem as well, so they
 * follow the same stock rule as items given directly. ItemList and GrantResult only describe goods
 * and change nothing.
 */
#include "backend/Booking.h"

#include "data/Talents.h"
#include "rules/IdleIncome.h"
#include "rules/LoopLevels.h"
#include "rules/Roles.h"
#include "rules/Talents.h"

namespace MyGame::Backend {

void Give(Call& call, const Goods& goods)
{
    for (const ItemCount& given : goods.items) GiveItem(call.account, given.item, given.count);
    for (int talent : goods.talents) GiveTalent(call, talent);
    // Copies are given one by one because the first can change what the next is worth. Of three
    // copies of a role not yet owned, the first adds the role and the other two find it there.
    for (const RoleCount& given : goods.roles)
        for (int copy = 0; copy < given.count; ++copy) GiveRole(call, given.role);
}

void GiveItem(Account& account, int item, int64_t count)
{
    // An item that the account never had starts from 0.
    int64_t& stock = account.items[item];
    stock = Rules::StockAfterAdding(item, stock, count);
}

// Does not look at the stock: a caller that must refuse a purchase has to compare before it
// charges.
void Charge(Account& account, int item, int64_t count) { account.items[item] -= count; }

void GiveRole(Call& call, int role)
{
    Account& account = call.account;
    const TankDataClass& row = call.tables.dataTankM[role];
    // Null for a role not yet owned. The rule must then answer b_new, since the lines after that
    // branch use the pointer.
    OwnedRole* owned = account.Role(role);
    const Rules::RoleCopy copy =
        Rules::OneMoreRole(row, owned, owned ? owned->level : 0, owned ? owned->breakthrough : 0,
                           Rules::RoleLevelCap(call.tables.dataMyM));
    if (copy.b_new) {
        account.roles.push_back({.key = role, .weaponKey = Rules::DefaultWeapon(row), .firstGet = SlashTime(call.now)});
        Rules::OpenRoleTier(account.book["role"][role], 1);
        return;
    }
    owned->chips += copy.chips;
    if (copy.gold > 0) GiveItem(account, Item::gold, copy.gold);
}

void GiveTalent(Call& call, int talent)
{
    Account& account = call.account;
    const int quality = int(call.tables.dataTalent[talent].quality);
    // Has to be asked before the next line, where operator[] adds a missing talent with its
    // defaults and would make it look owned.
    const bool b_owned = account.talents.contains(talent);
    OwnedTalent& owned = account.talents[talent];
    const Rules::TalentCopy copy = Rules::OneMoreTalent(quality, b_owned, owned.chips);
    owned.chips += copy.chips;
    if (copy.experience > 0) GiveItem(account, Item::talentExperience, copy.experience);
    // Comes after the chips are added, so that the book opens the tier which this copy has
    // reached.
    Rules::OpenTalentTier(account.book["talent"][talent], Rules::_ChipToTalentStar(owned.chips, quality));
}

// A row that is neither a role nor a talent gives false, so it never counts as complete. For the
// other two, _line is the key of the role or talent.
bool HasAllOf(const Call& call, const StoreItemDataClass& row)
{
    const Account& account = call.account;
    if (row.type == StoreItemType::role) {
        const auto role = std::ranges::find(account.roles, row._line, &OwnedRole::key);
        return role != account.roles.end() &&
               role->chips >=
                   Rules::ChipsToFullRole(role->level, role->breakthrough, Rules::RoleLevelCap(call.tables.dataMyM));
    }
    const auto talent = account.talents.find(row._line);
    return row.type == StoreItemType::talent && talent != account.talents.end() &&
           Rules::IsFullTalent(talent->second.chips, int(call.tables.dataTalent[row._line].quality));
}

int64_t IdleGold(const Account& account, int minutes)
{
    // The cast comes before the multiplication, so the product is formed in 64 bits.
    return int64_t(Rules::IdleGold(Rules::LevelsWon(account.levels))) * minutes;
}

Json ItemList(const std::vector<ItemCount>& items)
{
    if (items.empty()) return "0";
    Json list = Json::array();
    for (const ItemCount& given : items) list.push_back({{"item", given.item}, {"count", given.count}});
    return list;
}

Json GrantResult(const Goods& goods)
{
    const auto pair = [](int64_t left, int64_t right) { return std::to_string(left) + "|" + std::to_string(right); };
    Json result = Json::object();
    // A kind gets its key with its first entry, so kinds that were not given are absent. Two of
    // item 5 alone give {"item":["5|2"]}.
    for (const ItemCount& given : goods.items) result["item"].push_back(pair(given.item, given.count));
    for (int talent : goods.talents) result["talent"].push_back(talent);
    for (const RoleCount& given : goods.roles) result["role"].push_back(pair(given.role, given.count));
    return result.empty() ? Json("0") : result;
}

}  // namespace MyGame::Backend
