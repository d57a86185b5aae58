#include <algorithm>
#include <cstdio>
#include <map>

#include "balancing/FreePlayer.h"
#include "balancing/Trials.h"
#include "data/Levels.h"
#include "data/Roles.h"
#include "engine/core/Log.h"
#include "engine/services/Device.h"
#include "engine/storage/Files.h"
#include "engine/text/Numbers.h"
#include "rules/Cells.h"
#include "rules/LoopLevels.h"
#include "rules/LordLevel.h"

constexpr const char* usage = R"(tools/balance [OPTION...] LAYER...   fights whole battles; one line a layer
    --play careless|plain|good|skilled   how, see src/app/BattleDriver.h; plain by default
    --seeds N                    so many battles, 20 by default
    --first-seed N               1 by default
    --team 0,1,5,14,16,20        the roles
    --team any                   others for each seed; a last line says how often the teams of each role won
    --level N                    of all of them, or 29,22,15 by grade
    --talents N                  each wears three talents of this level
    --technology N               so many rows are complete
    --day N                      in place of these four: a free player after so many days, another for each seed;
                                 with --team any only the talents and technology are that player's
    --no-picks                   battle levels and talent picks have no effect
    --hp PERCENT                 of the layer's `hp` in waves/layers.csv, 100 by default
    --edge                       goes up after wins and down after defeats, to find the layer won half of the time
    --waves                      shows one battle wave by wave
    --each                       also prints each battle as a line of JSON
    --processes N                at a time, 3 by default
tools/balance --days N [OPTION...]   follows free players; one line a day, with the median of each number
    --seeds N, --first-seed N    so many players
    --fight                      their battles are fought, which takes seconds each; --play and --each apply
tools/balance --slips            looks for stages that a slip in a table has made hopeless, or a walk
)";

using namespace balancing;
using namespace MyGame;

namespace {

class Options {
public:
    Options(int count, char** arguments)
    {
        for (int i = 1; i < count; ++i) {
            const std::string word = arguments[i];
            if (flags.contains(word))
                flags[word] = true;
            else if (values.contains(word) && i + 1 < count)
                values[word] = arguments[++i];
            else if (!engine::ReadNumber(word, layers.emplace_back()))
                throw engine::Error(usage);
        }
        if (layers.empty() && Number("--days") == 0 && !flags["--slips"]) throw engine::Error(usage);
    }

    int Number(const std::string& name) const
    {
        int number = 0;
        if (!engine::ReadNumber(values.at(name), number) || number < 0) throw engine::Error(name + " wants a number");
        return number;
    }
    std::vector<int> Numbers(const std::string& name) const
    {
        std::vector<int> numbers;
        for (const std::string_view piece : Rules::Pieces(values.at(name), ','))
            if (!engine::ReadNumber(piece, numbers.emplace_back())) throw engine::Error(name + " wants numbers");
        if (numbers.empty()) throw engine::Error(name + " wants numbers");
        return numbers;
    }
    bool WantsAnyTeam() const { return values.at("--team") == "any"; }
    int Seeds() const { return flags.at("--waves") ? 1 : std::max(Number("--seeds"), 1); }

    std::vector<int> layers;
    std::map<std::string, bool> flags{{"--no-picks", false}, {"--edge", false},  {"--waves", false},
                                      {"--each", false},     {"--fight", false}, {"--slips", false}};
    std::map<std::string, std::string> values{{"--play", "plain"},   {"--seeds", "20"},    {"--team", "0,1,5,14,16,20"},
                                              {"--level", "1"},      {"--talents", "0"},   {"--technology", "0"},
                                              {"--day", "0"},        {"--processes", "3"}, {"--days", "0"},
                                              {"--first-seed", "1"}, {"--hp", "100"}};
};

std::string Content() { return engine::Device::ProgramFolder() + "/content"; }

StrengthTable ReadStrengths()
{
    const std::string text = engine::Files::Read(PROJECT_FOLDER "/tools/balancing/strength.csv").value_or("");
    StrengthTable table;
    for (const std::string_view line : Rules::Pieces(text, '\n')) {
        const auto cells = Rules::Pieces(line, ',');
        float strength = 0, layer = 0;
        if (cells.size() >= 2 && engine::ReadNumber(cells[0], strength) && engine::ReadNumber(cells[1], layer))
            table.emplace_back(strength, layer);
    }
    if (table.size() < 2) throw engine::Error("strength.csv needs two rows");
    return table;
}

// ---- battles

bool IsWon(const Outcome& outcome) { return Rules::IsCleared(outcome.statistics.waves); }

// Time counts in the battles that were won.
void PrintLayer(int layer, const std::vector<Outcome>& outcomes)
{
    constexpr double sudden = 3;  // seconds for the last half of what the base has lost
    double battles = 0, won = 0, waves = 0, base = 0, seconds = 0, longest = 0, gaps = 0, baseDamage = 0, strength = 0,
           suddenlyLost = 0;
    std::map<int, double> byRole;
    std::map<std::string, double> byGroup;
    std::map<int, double> byWave;
    std::map<int, std::pair<double, int>> bosses;  // by wave: seconds and how many
    std::map<std::string, double> lateActions;
    for (const Outcome& outcome : outcomes) {
        if (outcome.trial.layer != layer) continue;
        const BattleStatistics& battle = outcome.statistics;
        ++battles;
        strength += outcome.strength;
        waves += battle.waves;
        base += battle.baseHp;
        for (const auto& [role, share] : battle.damageShares) byRole[role] += share;
        for (const auto& [group, damage] : battle.baseDamage) {
            byGroup[group] += damage;
            baseDamage += damage;
        }
        for (const auto& [wave, damage] : battle.waveDamage) byWave[wave] += damage;
        for (const auto& [wave, lived] : battle.bossSeconds) {
            bosses[wave].first += lived;
            ++bosses[wave].second;
        }
        suddenlyLost += !IsWon(outcome) && battle.secondsOfLastHalf < sudden;
        if (!IsWon(outcome)) continue;
        ++won;
        seconds += battle.seconds;
        gaps += battle.gapSeconds;
        for (const auto& [kind, count] : battle.lateActions) lateActions[kind] += count;
        longest = std::max(longest, battle.seconds);
    }
    if (battles == 0) return;

    std::printf("layer %d: won %.0f of %.0f, waves %.1f, base %.0f, minutes %.1f, damage", layer, won, battles,
                waves / battles, base / battles, seconds / 60 / std::max(won, 1.0));
    for (const auto& [role, share] : byRole) std::printf(" %d:%.0f%%", role, 100 * share / battles);
    std::printf("\n    strength %.2f, suddenly lost %.0f, longest %.1f, gaps %.0f%%, boss seconds", strength / battles,
                suddenlyLost, longest / 60, 100 * gaps / std::max(seconds, 1.0));
    for (const auto& [boss, lived] : bosses) std::printf(" %.0f", lived.first / lived.second);
    std::printf(", base damage");
    for (const auto& [group, damage] : byGroup) std::printf(" %s:%.0f%%", group.c_str(), 100 * damage / baseDamage);
    std::printf(", in wave");
    for (const auto& [wave, damage] : byWave)
        if (damage >= 0.03 * baseDamage) std::printf(" %d:%.0f%%", wave, 100 * damage / baseDamage);
    std::printf("\n    from the second boss on");
    for (const auto& [kind, count] : lateActions) std::printf(" %s:%.0f", kind.c_str(), count / std::max(won, 1.0));
    std::printf("\n");
}

// The best comes first.
void PrintRoles(const std::vector<Outcome>& outcomes)
{
    struct Tally {
        int role = 0;
        double won = 0, battles = 0;
    };
    std::vector<Tally> tallies;
    for (const Outcome& outcome : outcomes)
        for (const int role : outcome.team) {
            auto tally = std::ranges::find(tallies, role, &Tally::role);
            if (tally == tallies.end()) tally = tallies.insert(tally, {role});
            tally->won += IsWon(outcome);
            ++tally->battles;
        }
    std::ranges::sort(tallies, std::greater(), [](const Tally& tally) { return tally.won / tally.battles; });

    std::printf("won with");
    for (const auto& [role, won, battles] : tallies) std::printf(" %d:%.0f%%", role, 100 * won / battles);
    std::printf("\n");
}

// Three battles at a time, on neighbouring layers. The steps shrink from round to round.
bool FindEdge(const Trials& trials, int start, int firstSeed, int battles)
{
    constexpr int lastLayer = 59;
    double edge = start, strength = 0;
    int fought = 0;
    for (int round = 0; fought < battles; ++round) {
        std::vector<Trial> next;
        for (const int aside : {-1, 0, 1})
            next.push_back({std::clamp(int(std::lround(edge)) + aside, 0, lastLayer), uint64_t(firstSeed + fought++)});
        const std::vector<Outcome> outcomes = trials.Fight(next);
        if (outcomes.size() < next.size()) return false;
        for (const Outcome& outcome : outcomes) {
            edge += (IsWon(outcome) ? 3.0 : -3.0) / (round + 2);
            strength += outcome.strength;
        }
    }
    std::printf("strength %.2f: layer %.1f is won half of the time, by %d battles\n", strength / fought, edge, fought);
    return true;
}

bool FightLayers(const Options& options)
{
    const auto prepare = [&](Account& account, const Tables& tables, const Trial& trial) {
        const int days = options.Number("--day");
        if (days > 0) {
            const StrengthTable strengths = ReadStrengths();
            FreePlayer player(account, tables, strengths, trial.seed);
            for (int day = 0; day < days; ++day) player.LiveDay();
        }
        if (days == 0 || options.WantsAnyTeam())
            Equip(account, tables,
                  {options.WantsAnyTeam() ? AnyTeam(tables, trial.seed) : options.Numbers("--team"),
                   options.Numbers("--level"), options.Number("--talents"), options.Number("--technology")});
    };
    const Trials trials{.content = Content(),
                        .prepare = prepare,
                        .way = options.values.at("--play"),
                        .b_picksCount = !options.flags.at("--no-picks"),
                        .b_printWaves = options.flags.at("--waves"),
                        .hp = float(options.Number("--hp")) / 100,
                        .processes = size_t(std::max(options.Number("--processes"), 1))};
    const int firstSeed = options.Number("--first-seed");
    if (options.flags.at("--edge")) return FindEdge(trials, options.layers[0], firstSeed, options.Seeds());

    std::vector<Trial> all;
    for (const int layer : options.layers)
        for (int i = 0; i < options.Seeds(); ++i) all.push_back({layer, uint64_t(100 * layer + firstSeed + i)});
    const std::vector<Outcome> outcomes = trials.Fight(all);
    if (options.flags.at("--each"))
        for (const Outcome& outcome : outcomes) std::puts(AsJson(outcome).c_str());
    for (const int layer : options.layers) PrintLayer(layer, outcomes);
    if (options.WantsAnyTeam()) PrintRoles(outcomes);
    return outcomes.size() == all.size();
}

// ---- slips

// The free player on the day on which he gets to the layer.
void ReachLayer(Account& account, const Tables& tables, const Trial& trial)
{
    constexpr int patience = 200;
    const StrengthTable strengths = ReadStrengths();
    FreePlayer player(account, tables, strengths, trial.seed);
    for (int day = 0; Rules::NextLayer(account.levels) < trial.layer; ++day) {
        if (day == patience) throw engine::Error("nobody gets there in " + std::to_string(patience) + " days");
        player.LiveDay();
    }
}

bool IsLostEarly(const BattleStatistics& battle) { return battle.waves <= 20; }

// A new team wins its first stages against anybody, but not quickly.
bool IsWonQuickly(const BattleStatistics& battle)
{
    double seconds = 0;
    for (const auto& [wave, lived] : battle.bossSeconds) seconds += lived;
    return Rules::IsCleared(battle.waves) && seconds < 36 * double(battle.bossSeconds.size());
}

// Luck is worth about a third of the enemies' hit points. So the battles are much easier or harder than they should be,
// and it takes three in a row to call a stage hopeless or a walk.
bool FindSlips(const Options& options)
{
    struct Slip {
        const char* name;
        int first, last;  // layers
        float hp;
        bool (*isIt)(const BattleStatistics& battle);
    };
    constexpr Slip slips[] = {
        {"hopeless", 0, 9, 1, IsLostEarly},  // which hardly anybody loses
        {"hopeless", 10, 59, 0.4f, IsLostEarly},
        {"a walk", 0, 59, 3, IsWonQuickly},
    };
    constexpr int battles = 3;

    bool b_passed = true;
    for (const Slip& slip : slips) {
        const Trials trials{.content = Content(),
                            .prepare = ReachLayer,
                            .way = "skilled",
                            .hp = slip.hp,
                            .processes = size_t(std::max(options.Number("--processes"), 1))};
        std::vector<Trial> suspects;
        for (int layer = slip.first; layer <= slip.last; ++layer)
            suspects.push_back({layer, uint64_t(100 * layer + 1)});
        std::vector<Outcome> outcomes;
        for (int battle = 0; battle < battles && !suspects.empty(); ++battle) {
            outcomes = trials.Fight(suspects);
            b_passed &= outcomes.size() == suspects.size();
            std::erase_if(outcomes, [&](const Outcome& outcome) { return !slip.isIt(outcome.statistics); });
            suspects.clear();
            for (const auto& [trial, _1, _2, _3] : outcomes) suspects.push_back({trial.layer, trial.seed + 1});
        }
        for (const Outcome& outcome : outcomes) {
            std::printf("Stage %d is %s, even with %g times the hit points of its enemies:\n", outcome.trial.layer + 1,
                        slip.name, slip.hp);
            PrintLayer(outcome.trial.layer, {outcome});
            b_passed = false;
        }
    }
    if (b_passed) std::printf("No stage is hopeless or a walk.\n");
    return b_passed;
}

// ---- days

using Columns = std::vector<std::pair<std::string, double>>;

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
    for (const int grade : {0, 1, 2}) {
        double level = 0, strength = 0;
        for (Backend::OwnedRole role : account.roles) {
            if (std::min(int(tables.dataTankM[role.key].quality), 2) != grade) continue;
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
    const Trials trials{
        .content = Content(),
        .prepare = [&](Account& account, const Tables&, const Trial&) { CopyWhatFights(player, account); },
        .way = options.values.at("--play")};
    const std::vector<Outcome> outcomes = trials.Fight({trial});
    if (outcomes.empty()) throw engine::Error("a battle could not be fought");
    if (options.flags.at("--each")) std::puts(AsJson(outcomes[0]).c_str());
    return outcomes[0].statistics.waves;
}

void FollowPlayers(const Account& newAccount, const Tables& tables, const Options& options)
{
    const int days = options.Number("--days"), firstSeed = options.Number("--first-seed");
    const StrengthTable strengths = ReadStrengths();
    std::vector<std::vector<Columns>> byDay(days);
    for (int seed = firstSeed; seed < firstSeed + options.Seeds(); ++seed) {
        Account account = newAccount;
        FreePlayer player(account, tables, strengths, seed);
        if (options.flags.at("--fight"))
            player.fight = [&](const Account& now, int layer) {
                return FightAs(now, {layer, uint64_t(1000 * seed + player.battles)}, options);
            };
        std::vector<std::map<int, int64_t>> earned(7);
        int stages = 0, lastNew = 0, longestStay = 0;
        for (int day = 1; day <= days; ++day) {
            player.LiveDay();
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
        std::fflush(stdout);
    }

    std::printf("day");
    for (const auto& [name, value] : byDay[0][0]) std::printf(" %8s", name.c_str());
    for (int day = 0; day < days; ++day) {
        std::printf("\n%3d", day + 1);
        std::vector<Columns>& all = byDay[day];
        for (size_t column = 0; column < all[0].size(); ++column) {
            std::ranges::sort(all, {}, [&](const Columns& one) { return one[column].second; });
            const double median = all[all.size() / 2][column].second;
            std::printf(" %8.*f", median == std::floor(median) ? 0 : 2, median);
        }
    }
    std::printf("\n");
    PrintHeaps(byDay.back());
}

}  // namespace

int main(int count, char** arguments)
{
    try {
        const Options options(count, arguments);
        if (options.flags.at("--slips")) return FindSlips(options) ? 0 : 1;
        if (options.Number("--days") == 0) return FightLayers(options) ? 0 : 1;
        WithNewAccount(Content(),
                       [&](const Account& account, const Tables& tables) { FollowPlayers(account, tables, options); });
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 2;
    }
}
