#include <algorithm>
#include <cstdio>

#include "balancing/FreePlayer.h"
#include "balancing/Options.h"
#include "balancing/Trials.h"
#include "engine/core/Log.h"
#include "rules/LoopLevels.h"

namespace balancing {

using namespace MyGame;

namespace {

// The free player on the day on which he gets to the layer.
void ReachLayer(Account& account, const Tables& tables, const Trial& trial)
{
    constexpr int patience = 200;
    FreePlayer player(account, tables, trial.seed);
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
    if (!options.numbers.empty()) throw engine::Error("it looks at all stages");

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
        const Trials trials{.prepare = ReachLayer,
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
            for (const Outcome& outcome : outcomes) suspects.push_back({outcome.trial.layer, outcome.trial.seed + 1});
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

}  // namespace

const Program slips{
    .word = "slips",
    .usage =
        R"(tools/balance slips [--processes N]   looks for stages that a slip in a table has made hopeless, or a walk
)",
    .options = {{"--processes", "3"}},
    .run = FindSlips};

}  // namespace balancing
