// What the client has already done to its own copy. Uploads carry no prices: those follow from the rules,
// and none is refused for lack of stock, since coins of the same moment may arrive later.
#include "backend/Booking.h"
#include "backend/functions/Functions.h"
#include "data/Items.h"
#include "data/Levels.h"
#include "data/Talents.h"
#include "rules/LordLevel.h"
#include "rules/Roles.h"
#include "rules/Talents.h"
#include "rules/Tasks.h"

namespace MyGame::Backend {

// ['20|50','6|5']: rewards that the client decides alone.
Json UpLoadCoins(Call& call)
{
    for (const std::string& item : call.List("rc_coinArr")) {
        const std::vector<int> entry = ReadEntry(item, 2);
        // An entry that cannot be read, a count of zero or less, or an item without a row is
        // passed over, and the rest still counts. A negative count would otherwise take items
        // away.
        if (entry.empty() || entry[1] <= 0 || !Find(call.tables.dataItemM, entry[0])) continue;
        GiveItem(call.account, entry[0], entry[1]);
    }
    return "1";
}

// Chips end at 0 and leave no debt, so a role that has fewer than the price simply loses them all.
static void SpendChips(OwnedRole& role, int chips) { role.chips = std::max(role.chips - chips, 0); }

// Step by step, each for its price, as far as the rules allow. False when that is not all the way.
static bool Grow(Call& call, OwnedRole& role, int level, int breakthrough)
{
    const TankDataClass& row = call.tables.dataTankM[role.key];
    // Levels and breakthroughs take turns as the rules demand. If one is due at 15, a role at 14
    // with the targets 16 and 15 goes to level 15, breaks through at 15 and then reaches 16.
    while (role.level < level || role.breakthrough < breakthrough) {
        if (Rules::NeedsBreakthrough(role.level, role.breakthrough)) {
            // A breakthrough is due at this level but the target does not reach it, so the role
            // must stop here. The steps before it stay made and paid.
            if (breakthrough < role.level) return false;
            const Rules::BreakthroughPrice price = Rules::PriceOfBreakthrough(role.level);
            Charge(call.account, Item::breakthroughStone, price.stones);
            SpendChips(role, price.chips);
            // The breakthrough is recorded as the level at which it happened, which is why it can
            // be compared with levels above. The role's tier in the book opens in the same step.
            role.breakthrough = role.level;
            Rules::OpenRoleTier(call.account.book["role"][role.key], role.breakthrough);
        } else {
            // Reached when the level is already there but a breakthrough is still wanted that the
            // rules do not ask for yet, or when the highest level is met. Without this the loop
            // would raise the role past its target.
            if (role.level >= level || role.level >= Rules::MAX_CHARACTER_LEVEL) return false;
            // Raised before the prices are asked, since a price belongs to the level that is
            // reached: the step from 14 to 15 pays the price of 15.
            ++role.level;
            Charge(call.account, Item::gold, Rules::RoleLevelGold(row, role.level));
            SpendChips(role, Rules::GetNeedChip(role.level));
        }
    }
    // A target below what the role has leaves it unchanged and gives false, because levels do not
    // go down.
    return role.level == level && role.breakthrough == breakthrough;
}

// ['3=16'] levels and ['3=15'] breakthroughs: only the last values of each role.
Json ChangeRoleLevels(Call& call)
{
    struct Target {
        int level = 0, breakthrough = 0;
    };
    std::map<int, Target> targets;
    bool b_all = true;
    // Serves both lists; the member pointer says which half of the target is written. A role
    // starts with its present values, so one that is named in a single list keeps the other half.
    // A later entry for the same role replaces an earlier one.
    const auto read = [&](std::string_view list, int Target::*value) {
        for (const std::string& item : call.List(list)) {
            const std::vector<int> entry = ReadEntry(item, 2);
            const OwnedRole* role = entry.empty() ? nullptr : call.account.Role(entry[0]);
            if (role)
                targets.try_emplace(role->key, Target{role->level, role->breakthrough}).first->second.*value = entry[1];
            else
                b_all = false;
        }
    };
    read("rc_newLevels", &Target::level);
    read("rc_newTupo", &Target::breakthrough);

    // Only now, with both lists read: a role that has to break through on its way would stop there
    // if its second target were still unknown. One role that fails does not hold up the others.
    for (const auto& [key, target] : targets)
        if (!Grow(call, *call.account.Role(key), target.level, target.breakthrough)) b_all = false;
    return b_all ? "1" : "0";
}

// ['4=1','4=2']: line and node. One that had to be sent again may come after a later one, which pays for all up to it.
Json TechnologyLevelUp(Call& call)
{
    Account& account = call.account;
    const int lordLevel = Rules::LordLevel(account.Stock(Item::lordExperience));
    for (const std::string& item : call.List("rc_newLevels")) {
        const std::vector<int> entry = ReadEntry(item, 2);
        if (entry.empty()) continue;
        const Rules::TechnologyNode last{entry[0], entry[1]};
        // A node at or before the present one skips the loop, so a repeated upload costs nothing.
        while (account.technology < last) {
            const Rules::TechnologyNode node = Rules::NextTechnology(account.technology);
            const TechnologyDataClass* row = Find(call.tables.dataTechnologyM, node.line);
            // Ends the whole call, not just this entry: there is no such line, the next step would
            // pass the wanted node, or the lord's level is too low. Nodes paid for until then are
            // kept.
            if (!row || node > last || !Rules::TechnologyIsOpen(node.line, lordLevel)) return "0";
            const ItemCount price = Rules::TechnologyPrice(*row, node.node);
            Charge(account, price.item, price.count);
            account.technology = node;
        }
    }
    return "1";
}

// ['35=6']
Json TalentLevelUp(Call& call)
{
    Account& account = call.account;
    bool b_all = true;
    for (const std::string& item : call.List("rc_newLevels")) {
        const std::vector<int> entry = ReadEntry(item, 2);
        if (entry.empty() || !account.talents.contains(entry[0]) || entry[1] > Rules::_maxTalentLevel) {
            b_all = false;
            continue;
        }
        OwnedTalent& talent = account.talents[entry[0]];
        const int quality = int(call.tables.dataTalent[entry[0]].quality);
        // Each level is paid for singly, in gold and in experience: from 4 to 6 the prices of 5
        // and 6 are charged. A talent that is already at the level or above pays nothing and still
        // counts as done.
        while (talent.level < entry[1]) {
            ++talent.level;
            Charge(account, Item::gold, Rules::LevelUpTalentNeedGold(talent.level, quality));
            Charge(account, Item::talentExperience, Rules::LevelUpTalentNeedEXP(talent.level, quality));
        }
    }
    return b_all;
}

// ['14|35=-1=-1']: a role and its three talents, -1 for none. Nobody else keeps wearing them.
Json TalentWash(Call& call)
{
    Account& account = call.account;
    bool b_all = true;
    for (const std::string& item : call.List("rc_washArr")) {
        const std::vector<int> entry = ReadEntry(item, 4);
        OwnedRole* role = entry.empty() ? nullptr : account.Role(entry[0]);
        // -1 may stand in several places, a talent only once and only if it is owned. The count
        // starts behind the first number, which is the role and could equal a talent's.
        const auto mayWear = [&](int talent) {
            return talent == -1 ||
                   (account.talents.contains(talent) && std::count(entry.begin() + 1, entry.end(), talent) == 1);
        };
        if (!role || !std::all_of(entry.begin() + 1, entry.end(), mayWear)) {
            b_all = false;
            continue;
        }

        // Takes the talents from every role first, the wearer included, and only then puts them
        // on. In the other order the role would lose what it had just been given.
        for (OwnedRole& other : account.roles)
            for (int& worn : other.talents)
                if (std::count(entry.begin() + 1, entry.end(), worn)) worn = -1;
        std::copy(entry.begin() + 1, entry.end(), role->talents.begin());
    }
    return b_all;
}

// ['role|14|0']: type, line and tier
Json HandBookQualityAwake(Call& call)
{
    for (const std::string& item : call.List("rc_awakeArr")) {
        const auto [type, numbers] = ReadNamedEntry(item, 2);
        // Searched with find and not with brackets, so an unknown type or line adds nothing to the
        // book.
        const auto lines = call.account.book.find(std::string(type));
        if (numbers.empty() || lines == call.account.book.end()) continue;
        if (const auto tiers = lines->second.find(numbers[0]); tiers != lines->second.end())
            Rules::AwakenTier(tiers->second, numbers[1]);
    }
    return "1";
}

static const TaskDataClass* FindTask(const Tables& tables, std::string_view kind, int line)
{
    if (kind == "main") return Find(tables.dataTaskMainM, line);
    if (kind == "branch") return Find(tables.dataTaskBranchM, line);
    if (kind == "daily") return Find(tables.dataTaskDailyM, line);
    if (kind == "week") return Find(tables.dataTaskWeekM, line);
    // An unknown kind gives null like an unknown line. Both callers ask here before they touch the
    // account's tasks, so such names create no entries.
    return nullptr;
}

// ['daily|3|1']: kind, line and the count to add
Json SaveTaskMain(Call& call)
{
    for (const std::string& item : call.List("rc_taskID")) {
        const auto [kind, numbers] = ReadNamedEntry(item, 2);
        const TaskDataClass* row = numbers.empty() ? nullptr : FindTask(call.tables, kind, numbers[0]);
        if (!row || numbers[1] <= 0) continue;

        TaskProgress& task = call.account.tasks[std::string(kind)][numbers[0]];
        // Any status ends the counting, be it complete or claimed, so a late upload cannot open a
        // task again.
        if (!task.status.empty()) continue;
        constexpr int mostAtOnce = 10000;  // the client reads 16 bits
        task.count += std::min(numbers[1], mostAtOnce);
        if (Rules::IsComplete(*row, task.count)) task.status = "1";
    }
    return "1";
}

// ['daily|3'] and ['0']: tasks and chests that were claimed. What they pay arrives with the coins.
Json OverTaskMain(Call& call)
{
    for (const std::string& item : call.List("rc_taskID")) {
        const auto [kind, numbers] = ReadNamedEntry(item, 1);
        if (numbers.empty() || !FindTask(call.tables, kind, numbers[0])) continue;
        // "0" is not empty, so SaveTaskMain leaves the task alone from now on.
        call.account.tasks[std::string(kind)][numbers[0]].status = "0";
    }
    std::vector<int>& claimed = call.account.claims.dailyChests;
    for (const std::string& item : call.List("rc_dailyRewardID")) {
        const std::vector<int> entry = ReadEntry(item, 1);
        if (entry.empty() || !Find(call.tables.dataTaskDailyListReward, entry[0])) continue;
        // Entered once however often it is sent, so repeating the upload does not lengthen the
        // list.
        if (!std::ranges::count(claimed, entry[0])) claimed.push_back(entry[0]);
    }
    return "1";
}

}  // namespace MyGame::Backend
