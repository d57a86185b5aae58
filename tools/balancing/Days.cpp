/*
 * Plays a number of free players day by day and prints the median of each measure. FollowForDays
 * checks the arguments and obtains a new account, of which FollowPlayers gives every seed its own
 * copy. After each day Describe turns the account into a row of named numbers, and once all
 * players are done the rows are sorted column by column for the medians. Rows are matched by
 * position, so Describe has to return the same columns in the same order for every account. With
 * --fight, battles on new stages are passed to FightAs instead of being guessed.
 */
#include <algorithm>
#include <cmath>
#include <cstdio>

#include "balancing/FreePlayer.h"
#include "balancing/Options.h"
#include "balancing/Trials.h"
#include "data/Levels.h"
#include "data/Roles.h"
#include "engine/core/Log.h"
#include "rules/LoopLevels.h"
#include "rules/LordLevel.h"

namespace balancing {

using namespace MyGame;

namespace {

using Columns = std::vector<std::pair<std::string, double>>;

// More than a heading: PrintHeaps finds the income columns by this name and takes the column
// before each as the currency's stock.
constexpr const char* incomeColumn = "(week)";

// Of each currency what is left, and what the last seven days have brought.
Columns Describe(const Account& account, const Tables& tables, const FreePlayer& player,
                 std::map<int, int64_t> earnedAWeekAgo)
{
    Columns columns{{"stages", Rules::NextLayer(account.levels)},
                    {"battles", player.battles},
                    {"summons", account.summons.total},
                    {"strength", TeamStrength(account, tables)},
                    {"lord", Rules::LordLevel(account.Stock(Item::lordExperience)) + 1}};
    // The highest level and the highest strength may belong to different roles. Qualities above 2
    // join the last group, and a grade without roles shows 0.
    for (const int grade : {0, 1, 2}) {
        double level = 0, strength = 0;
        for (Backend::OwnedRole role : account.roles) {
            if (std::min(int(tables.dataTankM[role.key].quality), 2) != grade) continue;
            // The role is a copy, so its talents can be taken off for the measurement while the
            // account keeps them.
            role.talents.fill(-1);
            level = std::max<double>(level, role.level);
            strength = std::max<double>(strength, RoleStrength(account, tables, role));
        }
        columns.insert(columns.end(), {{"level" + std::to_string(grade), level}, {"(str)", strength}});
    }
    const std::pair<const char*, int> currencies[] = {{"gold", Item::gold},
                                                      {"diamonds", Item::diamonds},
                                                      {"stones", Item::breakthroughStone},
                                                      {"tal.exp", Item::talentExperience},
                                                      {"stamina", Item::stamina}};
    // A copy, because looking up a currency that has not come in yet inserts it with 0.
    std::map<int, int64_t> earned = player.earned;
    for (const auto& [name, item] : currencies)
        columns.insert(columns.end(),
                       {{name, account.Stock(item)}, {incomeColumn, earned[item] - earnedAWeekAgo[item]}});
    return columns;
}

// Who holds more of a currency than a week brings has found nothing to spend it on.
void PrintHeaps(const std::vector<Columns>& players)
{
    std::map<std::string, int> heaps;
    for (const Columns& columns : players)
        for (size_t i = 1; i < columns.size(); ++i)
            if (columns[i].first == incomeColumn && columns[i - 1].second > columns[i].second)
                ++heaps[columns[i - 1].first];

    std::printf("of %zu players, so many hold more than a week's income:", players.size());
    for (const auto& [currency, count] : heaps) std::printf(" %s %d", currency.c_str(), count);
    std::puts(heaps.empty() ? " none" : "");
}

int FightAs(const Account& player, Trial trial, const Options& options)
{
    // The trial's own account takes over only what matters in a fight, so the player's account
    // stays as it is. The waves held go back to FreePlayer, which saves them.
    const Trials trials{
        .prepare = [&](Account& account, const Tables&, const Trial&) { CopyWhatFights(player, account); },
        .way = options.Text("--play")};
    const std::vector<Outcome> outcomes = trials.Fight({trial});
    if (outcomes.empty()) throw engine::Error("a battle could not be fought");
    if (options.Has("--each")) std::puts(AsJson(outcomes[0]).c_str());
    return outcomes[0].statistics.waves;
}

void FollowPlayers(const Account& newAccount, const Tables& tables, const Options& options)
{
    const int days = options.numbers[0], firstSeed = options.Number("--first-seed");
    std::vector<std::vector<Columns>> byDay(days);
    // At least one player is followed even for --seeds 0, since the headings and the medians need
    // a row.
    for (int seed = firstSeed; seed < firstSeed + std::max(options.Number("--seeds"), 1); ++seed) {
        Account account = newAccount;
        FreePlayer player(account, tables, seed);
        if (options.Has("--fight"))
            player.fight = [&](const Account& now, int layer) {
                // Gives each battle of a player its own number: with seed 2 and 15 battles behind
                // it, that is 2015. The count rises only after the fight. Numbers of neighbouring
                // seeds stay apart for the first 1000 battles.
                return FightAs(now, {layer, uint64_t(1000 * seed + player.battles)}, options);
            };
        // A ring of the totals of the last seven days. On day 8 slot 1 hands out the total of day
        // 1 and takes in that of day 8. During the first week the slots are still empty, so the
        // column shows all income so far.
        std::vector<std::map<int, int64_t>> earned(7);
        int stages = 0, lastNew = 0, longestStay = 0;
        for (int day = 1; day <= days; ++day) {
            player.LiveDay();
            // Here stages is still yesterday's count. With the last new stage on day 10, day 13
            // without another makes a stay of 3. Once all stages are cleared, waiting no longer
            // counts.
            if (stages < Rules::NextLayer(account.levels))
                lastNew = day;
            else if (stages < tables.dataLevelXunHuan.Count())
                longestStay = std::max(longestStay, day - lastNew);
            stages = Rules::NextLayer(account.levels);
            byDay[day - 1].push_back(Describe(account, tables, player, std::exchange(earned[day % 7], player.earned)));
        }
        std::printf(
            "player %d: %d stages by day %d, at most %d whole days on one and %d defeats in a row, on stage %d\n", seed,
            stages, lastNew, longestStay, player.mostDefeats, player.hardestLayer + 1);
        // Shows each player's line at once, as the next one can take long when battles are really
        // fought.
        std::fflush(stdout);
    }

    std::printf("day");
    for (const auto& [name, value] : byDay[0][0]) std::printf(" %8s", name.c_str());
    for (int day = 0; day < days; ++day) {
        std::printf("\n%3d", day + 1);
        std::vector<Columns>& all = byDay[day];
        for (size_t column = 0; column < all[0].size(); ++column) {
            // Whole rows are sorted anew for each column, so one printed line can mix numbers of
            // several players. With 20 players index 10 is taken, the upper of the two in the
            // middle.
            std::ranges::sort(all, {}, [&](const Columns& one) { return one[column].second; });
            const double median = all[all.size() / 2][column].second;
            std::printf(" %8.*f", median == std::floor(median) ? 0 : 2, median);
        }
    }
    std::printf("\n");
    PrintHeaps(byDay.back());
}

bool FollowForDays(const Options& options)
{
    // FollowPlayers reads the first and the last day without a check, so there must be at least
    // one.
    if (options.numbers.size() != 1 || options.numbers[0] < 1) throw engine::Error("how many days?");
    WithNewAccount([&](const Account& account, const Tables& tables) { FollowPlayers(account, tables, options); });
    return true;
}

}  // namespace

// The defaults stand twice, in the usage text and in the options, and have to be changed together.
const Program days{
    .word = "days",
    .usage =
        R"(tools/balance days [OPTION...] N   follows free players; one line a day, with the median of each number
    --seeds N                    so many players, 20 by default
    --first-seed N               1 by default
    --fight                      fights their battles on new stages, seconds each; otherwise strength.csv decides
    --play careless|plain|good|skilled   how, plain by default
    --each                       also prints each battle as a line of JSON
)",
    .options = {{"--seeds", "20"}, {"--first-seed", "1"}, {"--fight", ""}, {"--play", "plain"}, {"--each", ""}},
    .run = FollowForDays};

}  // namespace balancing
