// Rewards for waiting, for progress and for codes.
#include <algorithm>

#include "backend/Booking.h"
#include "backend/Days.h"
#include "backend/functions/Functions.h"
#include "rules/Cells.h"
#include "rules/Claims.h"
#include "rules/IdleIncome.h"
#include "rules/LoopLevels.h"
#include "rules/Store.h"

namespace MyGame::Backend {

// Gold and experience for the minutes waited, at rates set by the number of levels won. It only
// reads the account, so GetSetTime can show the same income that GetAllAutoItem later pays out.
static std::vector<ItemCount> IdleIncome(const Call& call)
{
    const int minutes = IdleMinutes(call.account, call.now);
    // An empty list, not two items of zero, is how the callers recognise that nothing waits.
    if (minutes == 0) return {};
    const int levels = Rules::LevelsWon(call.account.levels);
    // The rate is widened before the multiplication, so the product is computed in 64 bits.
    return {{Item::gold, int64_t(Rules::IdleGold(levels)) * minutes},
            {Item::lordExperience, int64_t(Rules::IdleExperience(levels)) * minutes}};
}

// "saveNow" ends the first visit of a new account. "getdiffer" tells what waits:
// {"_differMinutes":95,"b_newDay":false,"canGetItem":[…],"getData":0}
Json GetSetTime(Call& call)
{
    if (call.Text("rc_getSetTimeData") == "saveNow") {
        // Only the time is stored here; no income is worked out or given.
        call.account.savedTime = call.now;
        return "1";
    }
    const std::vector<ItemCount> income = IdleIncome(call);
    const bool b_newDay = IsNewDay(call.account, call.now);
    // A new day alone is worth an answer, even with no income. The list is then an explicit empty
    // array, so the member keeps its type.
    if (income.empty() && !b_newDay) return "0";
    return {{"_differMinutes", IdleMinutes(call.account, call.now)},
            {"b_newDay", b_newDay},
            {"canGetItem", income.empty() ? Json::array() : ItemList(income)},
            {"getData", 0}};
}

Json GetAllAutoItem(Call& call)
{
    // The income is worked out before the taking is noted, and this one list is both given and
    // answered, so the client sees just what was booked.
    const std::vector<ItemCount> income = IdleIncome(call);
    if (income.empty()) return "0";
    NoteIdleTaken(call.account, call.now);
    Give(call, {.items = income});
    return ItemList(income);
}

// The next day of a sign-in track: {"item":[…],"role":11}, the role only when the pack holds one.
Json GetDailyPackage(Call& call)
{
    Account& account = call.account;
    const int track = call.Int("rc_dataDailyLine");
    // The track comes from the client and indexes signIn below, so it has to be checked first.
    if (track != 0 && track != 1) return "0";
    SignIn& signIn = account.signIn[track];
    // claimedDay holds the account's day of the last claim, which allows one claim a day on each
    // track.
    if (!SignInRuns(account, track) || signIn.claimedDay == account.day) return "0";

    // The count is used before it goes up: with firstPack 10 and count 3 this reads pack 13, and
    // the next claim reads pack 14.
    const Goods goods = Rules::ReadPack(call.server.packs[call.server.signIn[track].firstPack + signIn.count]);
    ++signIn.count;
    signIn.claimedDay = account.day;
    Give(call, goods);

    Json answer = {{"item", goods.items.empty() ? Json::array() : ItemList(goods.items)}};
    if (!goods.roles.empty()) answer["role"] = goods.roles[0].role;
    return answer;
}

// Three rewards a day, one after another.
Json OverDayADReward(Call& call)
{
    const std::vector<std::string>& rewards = call.server.dailyAds;
    int& watched = call.account.dayAds;
    // The ID must equal the number already watched, so rewards go in the order 0, 1, 2, and a
    // repeated request for an earlier one is refused. The size check guards the index below.
    if (call.Int("rc_rewardID") != watched || watched >= int(rewards.size())) return nullptr;

    Goods goods = Rules::ReadPack(rewards[watched]);
    // This entry is a marker rather than a fixed amount: its items are replaced by what 60 minutes
    // of idling earn this account now.
    if (rewards[watched] == hourOfIdleGold) goods.items = {{Item::gold, IdleGold(call.account, 60)}};
    // watched is a reference into the account, so this books the ad. It must come after the last
    // use of rewards[watched].
    ++watched;
    Give(call, goods);
    return ItemList(goods.items);
}

Json GetLevelStageReward(Call& call)
{
    Account& account = call.account;
    const int line = call.Int("rc_dataLine");
    const LevelStageRewardDataClass* row = Find(call.tables.dataLevelStageRewardM, line);
    // An unknown line, a previous level not yet won and a reward already taken all get the same
    // "0". The null check has to stay first, since the second test reads the row.
    if (!row || !Rules::IsWon(account.levels, row->previousLevel) || std::ranges::count(account.claims.stages, line))
        return "0";

    account.claims.stages.push_back(line);
    Goods goods;
    // Columns without a positive count are skipped, so a row may hold fewer than five rewards.
    for (int column = 0; column < 5; ++column)
        if (const ItemCount reward = Rules::ReadReward(Rules::RewardCell(*row, column)); reward.count > 0)
            goods.items.push_back(reward);
    Give(call, goods);
    return GrantResult(goods);
}

// ['4|0','4|1']: rows and boxes. A locked one refuses all, which sends the player back to the login. The answer lists
// the sum, so that many boxes make a short list to look at.
Json GetLevelStarReward(Call& call)
{
    Account& account = call.account;
    const int cleared = Rules::HighestClearedLayer(account.levels);
    Goods goods;
    for (const std::string& item : call.List("rc_dataLines")) {
        // '4|0' becomes {4, 0}: row 4, box 0. An entry that can't be read comes back empty and
        // leaves row null, so entry[1] is read only when it exists.
        const std::vector<int> entry = ReadEntry(item, 2);
        const LevelStageRewardDataClass* row =
            entry.empty() ? nullptr : Find(call.tables.dataXunHuanLayerReward, entry[0]);
        if (!row || entry[1] < 0 || entry[1] > 2) return nullptr;

        // find, not [], so that asking about a level never played doesn't add it to the account.
        // Such a level counts as 0 waves.
        const auto level = account.levels.find(Rules::LoopLevelID(entry[0]));
        const int waves = level == account.levels.end() ? 0 : level->second;
        if (!Rules::LayerBoxIsOpen(*row, entry[1], cleared, waves)) return nullptr;
        // Stored claims are turned back into numbers, so the comparison is of row and box, not of
        // spelling.
        const auto numbersOf = [](const std::string& claim) { return ReadEntry(claim, 2); };
        // A box already taken is passed over, not refused. As claims are stored within the loop, a
        // box named twice in one request also pays once.
        if (std::ranges::count(account.claims.layers, entry, numbersOf)) continue;

        account.claims.layers.push_back(std::to_string(entry[0]) + "|" + std::to_string(entry[1]));
        if (const ItemCount reward = Rules::ReadReward(Rules::RewardCell(*row, entry[1])); reward.count > 0)
            Rules::AddTo(goods.items, reward);
    }
    Give(call, goods);
    return ItemList(goods.items);
}

// A pass is owned once its pack is sold out.
static bool Owns(const Call& call, GfitPackType pass)
{
    // MoneyBuyPack counts this number down. The cast turns a negative line into a huge one, which
    // fails the bounds check, and the type is compared because the line must hold this very pass
    // in the server's list.
    const auto left = call.account.store.packLeft.find(std::string(Rules::GetLimitPackType(pass)));
    if (left == call.account.store.packLeft.end()) return false;
    return std::ranges::any_of(left->second, [&](const auto& line) {
        return line.second <= 0 && size_t(line.first) < call.server.giftPacks.size() &&
               call.server.giftPacks[line.first].giftPackType == pass;
    });
}

// ['4|item2']: rows and columns, otherwise as above
Json GetPassReward(Call& call)
{
    constexpr std::string_view columns[] = {"item1", "item2", "item3"};
    Account& account = call.account;
    const int cleared = Rules::HighestClearedLayer(account.levels);
    // Ownership is the same for all the lines of a request, so it is looked up once, before the
    // loop.
    const Rules::OwnedPasses passes{Owns(call, GfitPackType::passNormalPack), Owns(call, GfitPackType::passHighPack)};
    Goods goods;
    for (const std::string& item : call.List("rc_dataLines")) {
        const std::vector<int> line = ReadEntry(std::string_view(item).substr(0, item.find('|')), 1);
        // For '4|item2' the bar is at 1, so the name starts at 2. Without a bar the start is the
        // end of the text, and the empty name matches no column. For empty text size() - 1 wraps
        // round and the + 1 brings it back to 0, so substr stays in range.
        const std::string name = item.substr(std::min(item.find('|'), item.size() - 1) + 1);
        // 'item2' gives 1; an unknown name gives 3, the size of the array, which the next check
        // refuses.
        const size_t column = std::ranges::find(columns, name) - columns;
        const LevelStageRewardDataClass* row = line.empty() ? nullptr : Find(call.tables.dataPassReward, line[0]);
        if (!row || column == std::size(columns) || !Rules::PassRewardIsOpen(*row, int(column), cleared, passes))
            return nullptr;

        // Claims are kept by row, as column names. The entry is created only after the row has
        // proved to exist and to be open.
        std::vector<std::string>& claimed = account.claims.pass[line[0]];
        if (std::ranges::count(claimed, name)) continue;
        claimed.push_back(name);
        if (const ItemCount reward = Rules::ReadReward(Rules::RewardCell(*row, int(column))); reward.count > 0)
            Rules::AddTo(goods.items, reward);
    }
    Give(call, goods);
    return ItemList(goods.items);
}

// Each code once for each player.
Json GMGetGiftPackage(Call& call)
{
    std::vector<std::string>& used = call.account.claims.codes;
    const auto code = call.server.codes.find(call.Text("rc_giftID"));
    // Unknown and used codes are refused alike. The test for end() must come first, because
    // code->first is read after it.
    if (code == call.server.codes.end() || std::ranges::count(used, code->first)) return nullptr;

    used.push_back(code->first);
    const Goods goods = Rules::ReadPack(code->second);
    Give(call, goods);
    return ItemList(goods.items);
}

}  // namespace MyGame::Backend
