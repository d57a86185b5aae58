/*
 * Fights battles on the layers named on the command line and prints how they ended. FightStages
 * turns the options into a Trials, whose prepare callback gets each new account ready, and into a
 * list of layers with seeds. It either fights them in one go and prints a summary for each layer,
 * or hands over to FindEdge, which chooses its next layers from the results so far. Either way a
 * battle without an outcome makes the result false.
 */
#include <algorithm>
#include <cmath>
#include <cstdio>

#include "balancing/FreePlayer.h"
#include "balancing/Options.h"
#include "balancing/Trials.h"
#include "engine/core/Log.h"

namespace balancing {

namespace {

// The best comes first.
void PrintRoles(const std::vector<Outcome>& outcomes)
{
    struct Tally {
        int role = 0;
        // Counts, but as doubles, so that won / battles is a share and not a whole-number
        // division.
        double won = 0, battles = 0;
    };
    std::vector<Tally> tallies;
    for (const Outcome& outcome : outcomes)
        for (const int role : outcome.team) {
            auto tally = std::ranges::find(tallies, role, &Tally::role);
            // For a new role find has returned the end. The iterator has to be taken again from
            // insert, which may have moved the tallies.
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
    // The edge is kept as a fraction and may leave the range; only the layers that are fought are
    // clamped to 0 and lastLayer.
    double edge = start, strength = 0;
    int fought = 0;
    // Rounds are whole, so 20 battles asked for become 7 rounds and 21 battles.
    for (int round = 0; fought < battles; ++round) {
        std::vector<Trial> next;
        for (const int aside : {-1, 0, 1})
            next.push_back({std::clamp(int(std::lround(edge)) + aside, 0, lastLayer), uint64_t(firstSeed + fought++)});
        const std::vector<Outcome> outcomes = trials.Fight(next);
        // With one of the three missing, the edge would move by an incomplete round, so the search
        // ends here.
        if (outcomes.size() < next.size()) return false;
        for (const Outcome& outcome : outcomes) {
            // A battle counts 3 / (round + 2) layers: 1.5 in the first round, 1 in the second,
            // 0.75 in the third. From layer 20, three wins in the first round lead to 24.5, two
            // wins and a defeat to 21.5.
            edge += (IsWon(outcome) ? 3.0 : -3.0) / (round + 2);
            strength += outcome.strength;
        }
    }
    std::printf("strength %.2f: layer %.1f is won half of the time, by %d battles\n", strength / fought, edge, fought);
    return true;
}

bool FightStages(const Options& options)
{
    if (options.numbers.empty()) throw engine::Error("which layers?");
    if (options.Has("--edge") && options.numbers.size() > 1) throw engine::Error("--edge starts from one layer");
    const bool b_anyTeam = options.Text("--team") == "any", b_waves = options.Has("--waves");
    const int firstSeed = options.Number("--first-seed"),
              battles = b_waves ? 1 : std::max(options.Number("--seeds"), 1);
    // This runs only later, inside Fight, and captures by reference: the options and b_anyTeam
    // have to live until the battles are over.
    const auto prepare = [&](Account& account, const Tables& tables, const Trial& trial) {
        const int days = options.Number("--day");
        if (days > 0) {
            FreePlayer player(account, tables, trial.seed);
            for (int day = 0; day < days; ++day) player.LiveDay();
        }
        // A player who has lived some days keeps his own team, unless any team is asked for. Equip
        // has to come after those days, or they would be lived with the other team.
        if (days == 0 || b_anyTeam)
            Equip(account, tables,
                  {b_anyTeam ? AnyTeam(tables, trial.seed) : options.Numbers("--team"), options.Numbers("--level"),
                   options.Number("--talents"), options.Number("--technology")});
    };
    // "--hp 150" becomes 1.5 here. At least one process is needed, since with 0 Fight would wait
    // for a child before it has started one.
    const Trials trials{.prepare = prepare,
                        .way = options.Text("--play"),
                        .b_picksCount = !options.Has("--no-picks"),
                        .b_printWaves = b_waves,
                        .hp = float(options.Number("--hp")) / 100,
                        .processes = size_t(std::max(options.Number("--processes"), 1))};
    if (options.Has("--edge")) return FindEdge(trials, options.numbers[0], firstSeed, battles);

    // Seeds follow from the layer: with the default first seed, layer 5 gets 501, 502 and so on,
    // so the same command uses the same seeds again.
    std::vector<Trial> all;
    for (const int layer : options.numbers)
        for (int i = 0; i < battles; ++i) all.push_back({layer, uint64_t(100 * layer + firstSeed + i)});
    const std::vector<Outcome> outcomes = trials.Fight(all);
    if (options.Has("--each"))
        for (const Outcome& outcome : outcomes) std::puts(AsJson(outcome).c_str());
    for (const int layer : options.numbers) PrintLayer(layer, outcomes);
    if (b_anyTeam) PrintRoles(outcomes);
    return outcomes.size() == all.size();
}

}  // namespace

// What FightStages asks for needs an entry in the options, even if it is empty, because Text uses
// at(), which throws for a name that it lacks.
const Program stages{.word = "stages",
                     .usage = R"(tools/balance stages [OPTION...] LAYER...   fights whole battles; one line a layer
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
)",
                     .options = {{"--play", "plain"},
                                 {"--seeds", "20"},
                                 {"--first-seed", "1"},
                                 {"--team", "0,1,5,14,16,20"},
                                 {"--level", "1"},
                                 {"--talents", "0"},
                                 {"--technology", "0"},
                                 {"--day", "0"},
                                 {"--no-picks", ""},
                                 {"--hp", "100"},
                                 {"--edge", ""},
                                 {"--waves", ""},
                                 {"--each", ""},
                                 {"--processes", "3"}},
                     .run = FightStages};

}  // namespace balancing
