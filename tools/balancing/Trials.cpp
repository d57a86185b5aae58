/*
 * Measures battles by playing the real game from a script, one child process for each trial.
 * Trials::Fight forks the children, at most `processes` at a time, and each runs FightHere and
 * writes its Outcome as JSON to a temporary file that the parent reads back. FightHere needs a
 * Device, which starts the game twice: once to create an account that is then changed in the
 * backend's storage, and once more to fight with it. PrintLayer sums up the outcomes of one layer.
 */
#include "balancing/Trials.h"

#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <filesystem>
#include <map>
#include <nlohmann/json.hpp>

#include "account/player/SaveManager.h"
#include "app/GameDriver.h"
#include "backend/Storage.h"
#include "data/Levels.h"
#include "engine/core/World.h"
#include "engine/services/Device.h"
#include "engine/text/Times.h"
#include "rules/LoopLevels.h"
#include "ui/UIManager.h"

namespace MyGame {
// These lists decide what gets from a child to the parent. A field that is missing here would
// arrive there with its default value.
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(BattleStatistics, waves, baseHp, seconds, gapSeconds, damageShares, baseDamage,
                                   waveDamage, bossSeconds, bossUnhurtSeconds, lateActions, secondsOfLastHalf)
}

namespace balancing {

using namespace MyGame;
namespace fs = std::filesystem;

NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(Trial, layer, seed)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(Outcome, trial, team, strength, statistics)

namespace {

// A player's folder that lasts for one measurement.
class Device {
public:
    // The seed and the folder go into both games of this device, so the second one finds the
    // account that the first has made.
    explicit Device(uint64_t seed)
        : setup{
              .content = engine::Device::ProgramFolder() + "/content", .data = folder, .seed = seed, .b_keepLog = true}
    {
        fs::remove_all(folder);  // a process of the same number may have been killed
    }
    ~Device() { fs::remove_all(folder); }

    // The tables outlive the game; its other content stays at hand until the next one starts.
    void MakeAccount(const AccountWork& prepare) const
    {
        // The game has to end before its storage is opened and changed below, hence the inner
        // block; the tables are declared outside it because prepare needs them.
        Tables tables;
        {
            GameDriver game(setup, engine::FromUnix(Backend::ReadTime("2030/01/07 08:00:00")));
            Play(game,
                 "until btn_bigAnonymous\npress btn_bigAnonymous\nuntil btn_accept\npress btn_accept\nuntil "
                 "btn_summon\ntaught");
            tables = Backend::WithPanelTables(*SaveManager::me);
        }
        for (const fs::directory_entry& file : fs::directory_iterator(folder / "backend")) {
            if (file.path().extension() != ".db") continue;
            Backend::Storage storage(file.path());
            // at(0) throws if the script has left no account behind, so a measurement can't go on
            // without one.
            Account account = storage.LoadAll().at(0);
            prepare(account, tables);
            storage.Save(account);
            lastSeen = account.lastSeen;
        }
    }

    // The second game starts an hour after the account was last seen. MakeAccount has to come
    // first, as it sets lastSeen; until then that is 0.
    GameDriver Start() const { return {setup, engine::FromUnix(lastSeen + Backend::hour)}; }

    static void Play(GameDriver& game, const std::string& script)
    {
        if (!game.Play(script, "balance")) throw engine::Error("the game could not be played");
    }

private:
    // The process number keeps the folders of battles that run side by side apart, so a Device has
    // to be made after the fork. The folder is declared before setup, which copies its path while
    // being built.
    const fs::path folder = fs::temp_directory_path() / ("balance_" + std::to_string(getpid()));
    const Game::Setup setup;
    mutable Backend::Time lastSeen = 0;
};

}  // namespace

// The device is a temporary: its folder is there while `use` runs and is removed when the
// statement ends.
void WithNewAccount(const AccountWork& use) { Device(1).MakeAccount(use); }

// ---- outcomes

bool IsWon(const Outcome& outcome) { return Rules::IsCleared(outcome.statistics.waves); }

std::string AsJson(const Outcome& outcome) { return nlohmann::json(outcome).dump(); }

// Time counts in the battles that were won.
void PrintLayer(int layer, const std::vector<Outcome>& outcomes)
{
    // A lost battle counts as suddenly lost when its secondsOfLastHalf is below this.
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
        // This has to stand before the next line, which passes over the lost battles.
        suddenlyLost += !IsWon(outcome) && battle.secondsOfLastHalf < sudden;
        if (!IsWon(outcome)) continue;
        ++won;
        seconds += battle.seconds;
        gaps += battle.gapSeconds;
        for (const auto& [kind, count] : battle.lateActions) lateActions[kind] += count;
        longest = std::max(longest, battle.seconds);
    }
    // The averages below divide by battles. A layer whose battles have all failed prints nothing.
    if (battles == 0) return;

    // The divisor is at least 1, so a layer without a win shows 0 minutes instead of dividing by
    // zero.
    std::printf("layer %d: won %.0f of %.0f, waves %.1f, base %.0f, minutes %.1f, damage", layer, won, battles,
                waves / battles, base / battles, seconds / 60 / std::max(won, 1.0));
    for (const auto& [role, share] : byRole) std::printf(" %d:%.0f%%", role, 100 * share / battles);
    std::printf("\n    strength %.2f, suddenly lost %.0f, longest %.1f, gaps %.0f%%, boss seconds", strength / battles,
                suddenlyLost, longest / 60, 100 * gaps / std::max(seconds, 1.0));
    // The average is over the battles that have an entry for this wave, not over all that were
    // fought.
    for (const auto& [boss, lived] : bosses) std::printf(" %.0f", lived.first / lived.second);
    std::printf(", base damage");
    for (const auto& [group, damage] : byGroup) std::printf(" %s:%.0f%%", group.c_str(), 100 * damage / baseDamage);
    std::printf(", in wave");
    // Waves that did less than 3% of the damage to the base are left out.
    for (const auto& [wave, damage] : byWave)
        if (damage >= 0.03 * baseDamage) std::printf(" %d:%.0f%%", wave, 100 * damage / baseDamage);
    std::printf("\n    from the second boss on");
    for (const auto& [kind, count] : lateActions) std::printf(" %s:%.0f", kind.c_str(), count / std::max(won, 1.0));
    std::printf("\n");
}

// ---- battles

Outcome Trials::FightHere(Trial trial) const
{
    // The trial travels with its outcome, so that the parent can later tell the layer and the
    // seed.
    Outcome outcome{.trial = trial};
    const Device device(trial.seed);
    device.MakeAccount([&](Account& account, const Tables& tables) {
        if (!Backend::Find(tables.dataLevelXunHuan, trial.layer)) throw engine::Error("there is no such layer");
        prepare(account, tables, trial);
        outcome.team = account.teams.season;
        outcome.strength = TeamStrength(account, tables);

        // Whatever prepare has done to stamina, claims and levels is replaced, so that each trial
        // starts in front of its layer.
        account.items[Item::stamina] = Rules::mostStamina;
        account.claims.layers.clear();
        account.levels.clear();
        // For layer 2, layers 0 and 1 get all their waves and layer 2 gets 1.
        for (int layer = 0; layer <= trial.layer; ++layer)
            account.levels[Rules::LoopLevelID(layer)] = layer < trial.layer ? Rules::wavesOfLayer : 1;
    });

    GameDriver game = device.Start();
    Device::Play(game,
                 "until btn_bigAnonymous\npress btn_bigAnonymous\nuntil btn_goBattle\nwait 2\npress "
                 "btn_goBattle\nuntil btn_summon");
    const auto plan = UIManager::GetLevelWaveData(SaveManager::me->dataLevelXunHuan[trial.layer].waveDataChild);
    // The bonus is a share on top of 1, so the whole factor is scaled: 0.5 with an hp of 2 becomes
    // 1.5 * 2 - 1 = 2, which is 3 times instead of 1.5. An hp of 1 changes nothing. It has to
    // happen before the fight begins.
    for (WaveChildDataClass& group : plan.asset->Table.Rows) group._hpUp = (1 + group._hpUp) * hp - 1;

    // At the game's lowest frame rate, which halves the work. Units move in physics steps of their own.
    GameDriver::aroundFrame = [this, b_due = true](const auto&) mutable {
        // This is repeated at each call, so levels and picks gained during the fight are taken
        // away again.
        if (!b_picksCount) {
            SaveManager::me->Clear_ChKey_BattleLevel();
            SaveManager::me->Clear_ChKey_BattleSkill();
        }
        // exchange returns the old value and flips it, so every second call runs a frame, and that
        // one lasts 1/30 of a second.
        if (std::exchange(b_due, !b_due)) engine::World::Frame(1 / 30.0);
    };
    Device::Play(game, "fight " + way + (b_printWaves ? "\nreport waves" : ""));
    outcome.statistics = game.LastFight().Statistics();
    return outcome;
}

std::vector<Outcome> Trials::Fight(const std::vector<Trial>& trials) const
{
    struct Running {
        size_t index;
        std::FILE* answer;
    };
    std::map<pid_t, Running> running;
    std::map<size_t, Outcome> outcomes;

    const auto start = [&](size_t index) {
        std::FILE* answer = std::tmpfile();
        // Output that is still buffered would be copied by the fork and printed by both processes.
        std::fflush(nullptr);
        const pid_t child = answer ? fork() : -1;
        if (child < 0) throw engine::Error("no process could be started");
        // The child passes here too, with 0 as its key, but only in its own copy of the map.
        running[child] = {index, answer};
        if (child > 0) return;
        try {
            std::fputs(AsJson(FightHere(trials[index])).c_str(), answer);
        } catch (const std::exception& error) {
            std::fprintf(stderr, "%s\n", error.what());
        }
        // exit writes out the buffered answer. It also keeps the child from returning to the
        // parent's loop and starting trials itself.
        std::exit(0);
    };
    const auto awaitOne = [&] {
        // wait returns whichever child ends first; its number leads back to the trial and the
        // file.
        const auto [index, answer] = running.extract(wait(nullptr)).mapped();
        // Parent and child share one position in the file, and the child's writing has moved it to
        // the end.
        std::rewind(answer);
        // With false the parser returns a discarded value instead of throwing. That is what the
        // empty file of a failed child leads to.
        const nlohmann::json told = nlohmann::json::parse(answer, nullptr, false);
        std::fclose(answer);
        if (told.is_discarded())
            std::fprintf(stderr, "layer %d, seed %d: no result\n", trials[index].layer, int(trials[index].seed));
        else
            told.get_to(outcomes[index]);
    };

    for (size_t index = 0; index < trials.size(); ++index) {
        if (running.size() >= processes) awaitOne();
        start(index);
    }
    while (!running.empty()) awaitOne();

    std::vector<Outcome> ordered;
    // The map is sorted by index, so the outcomes come in the order of the trials, whichever ended
    // first.
    for (const auto& [index, outcome] : outcomes) ordered.push_back(outcome);
    return ordered;
}

}  // namespace balancing
