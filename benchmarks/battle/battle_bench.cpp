#include <benchmark/benchmark.h>

#include <chrono>
#include <filesystem>
#include <optional>

#include "account/Game.h"
#include "battle/GameManager.h"
#include "battle/GetWaypointManager.h"
#include "battle/SupplyHome.h"
#include "engine/core/World.h"
#include "engine/drive/Driver.h"
#include "units/EnemyAI.h"
#include "units/TankAI.h"

using namespace engine;
using namespace MyGame;

// A late wave that never ends: 14 roles with all their skills, and enemies all along the way that cannot die.
class LateWave {
public:
    explicit LateWave(int enemies)
    {
        std::filesystem::remove_all(folder);
        game.emplace(
            Game::Setup{.content = (std::filesystem::canonical("/proc/self/exe").parent_path() / "content").string(),
                        .data = folder,
                        .cache = folder,
                        .language = "English",
                        .seed = 1});
        Driver().Play(
            "until btn_bigAnonymous\npress btn_bigAnonymous\n"
            "until btn_accept\npress btn_accept\n"
            "until btn_summon\nwait 3\n",
            "the way into battle");

        GameManager& field = *GameManager::gameManager;
        for (const int role : {0, 1, 2, 3, 4, 5, 6, 10, 11, 14, 16, 20, 1, 2}) field.CreatNewRoleToPlace(role);
        const Route way = GetWaypointManager::me->GetOne(0);
        for (int i = 0; i < enemies; ++i)
            field.CreatEnmey({._enemyLine = 1 + i % 3,
                              .frmEnemyPos = way[i % (way.size() - 1)]->Position(),
                              .waypoints = way,
                              ._index = 1 + i % int(way.size() - 1)});
        Run(5);
    }
    ~LateWave()
    {
        game.reset();
        std::filesystem::remove_all(folder);
    }

    // The player's seconds.
    static void Run(double seconds)
    {
        for (int frame = 0; frame < seconds * 60; ++frame) {
            for (const Ref<EnemyAI>& enemy : GameManager::gameManager->allEnemys)
                if (enemy && !enemy->b_iAmDead) enemy->_hp = enemy->_allhp = 1e7f;
            for (const Ref<TankAI>& role : GameManager::list_inBattleTanks) role->_hp = role->_allhp;
            SupplyHome::me->_hp = SupplyHome::me->_allhp;
            World::Frame(1 / 60.0);
        }
    }

private:
    const std::string folder = (std::filesystem::temp_directory_path() / "battle-bench").string();
    std::optional<Game> game;
};

// How much faster than the player's watch a battle runs when nobody looks.
static void Speed(benchmark::State& state, int enemies)
{
    LateWave wave(enemies);
    constexpr double seconds = 5;
    double taken = 0;
    for (auto _ : state) {
        const auto start = std::chrono::steady_clock::now();
        LateWave::Run(seconds);
        taken += std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
    }
    state.counters["value"] = seconds * double(state.iterations()) / taken;
    state.SetLabel("times");
}
static void battle_speed(benchmark::State& state) { Speed(state, 60); }
static void battle_speed_120(benchmark::State& state) { Speed(state, 120); }
static void battle_speed_240(benchmark::State& state) { Speed(state, 240); }
BENCHMARK(battle_speed);
BENCHMARK(battle_speed_120);
BENCHMARK(battle_speed_240);
