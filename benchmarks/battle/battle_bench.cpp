#include <GLES3/gl3.h>
#include <benchmark/benchmark.h>

#include "Meter.h"
#include "ProcessorTime.h"
#include "app/FreshProcess.h"
#include "app/NewPlayer.h"
#include "battle/GameManager.h"
#include "battle/field/EnemyOpen.h"
#include "battle/field/GetWaypointManager.h"
#include "battle/field/MapCube.h"
#include "battle/field/MapCubeParent.h"
#include "battle/field/SupplyHome.h"
#include "engine/core/Random.h"
#include "engine/display/Display.h"

using namespace engine;
using namespace MyGame;

namespace {

constexpr double frameLength = 1 / 60.0;

// A full bench against a late wave that never ends: who falls is replaced at once.
class LateWave {
public:
    LateWave(NewPlayer& player, int enemies) : enemies(enemies)
    {
        if (!player.GoToLobby()) throw std::runtime_error("no way to the lobby");
        // A level of experience that nobody reaches: no pick stops the battle.
        player.MustPlay("press btn_goBattle\nuntil btn_summon\nwait 4\nset kCreatRandomRoleManager._nowLevel 100000");
        EnemyOpen::me->StopIEnumerator();
        FillBench();
        for (int i = 0; i < 900; ++i) Frame();
    }

    void Frame()
    {
        while (EnemyOpen::_enemyLife < enemies) CallEnemy();
        SupplyHome::me->_hp = SupplyHome::me->_allhp;
        World::Frame(frameLength);
    }

private:
    static void FillBench()
    {
        constexpr int lines[] = {1, 3, 4, 5, 6, 10, 14, 16};
        int roles = 0;
        for (const Ref<MapCube>& slot : MapCubeParent::SlotsOf(*MapCubeParent::me->tableMapCubeParent))
            GameManager::gameManager->CreatOneTank(lines[roles++ % std::size(lines)], *slot, 3);
    }

    // Somewhere on a route, of any kind but the bosses.
    static void CallEnemy()
    {
        const Route route = GetWaypointManager::me->GetRandomWay();
        const int next = RandomInt(1, int(route.size()));
        GameManager::gameManager->CreatEnmey(
            {._enemyLine = RandomInt(1, 9),
             ._hpUp_frmWave = 9,
             .frmEnemyPos = glm::mix(route[next - 1]->Position(), route[next]->Position(), RandomFloat(0, 1)),
             .waypoints = route,
             ._index = next});
    }

    const int enemies;
};

// Real seconds of battle that one processor core plays in a second, over a minute of it; the best of three equal runs.
// In processes of their own: what ran before leaves the heap scattered, and a crowd waits for memory.
struct LateWaveSpeed {
    static constexpr int frames = 3600;
    FreshProcess run;

    explicit LateWaveSpeed(int enemies)
        : run("late" + std::to_string(enemies), [=](NewPlayer& player) {
              LateWave wave(player, enemies);
              const double start = ProcessorTime();
              for (int i = 0; i < frames; ++i) wave.Frame();
              return std::vector{ProcessorTime() - start};
          })
    {
    }
    void Measure(benchmark::State& state) const
    {
        Report(state, "s/s", [this] { return frames * frameLength / run.Worst(FreshProcess::Account::fresh); });
    }
};

}  // namespace

static const LateWaveSpeed speed(60), speed_120(120), speed_240(240);
static void battle_speed(benchmark::State& state) { speed.Measure(state); }
static void battle_speed_120(benchmark::State& state) { speed_120.Measure(state); }
static void battle_speed_240(benchmark::State& state) { speed_240.Measure(state); }
BENCHMARK(battle_speed)->Iterations(1);
BENCHMARK(battle_speed_120)->Iterations(1);
BENCHMARK(battle_speed_240)->Iterations(1);

// ---- drawn

// The median of a late wave.
static void battle_frame(benchmark::State& state)
{
    Report(state, "ms", [] {
        NewPlayer player;
        LateWave wave(player, 60);
        Meter meter;
        for (int i = 0; i < 600; ++i) meter.Measure([&] { wave.Frame(); });
        return Median(meter.milliseconds);
    });
}
BENCHMARK(battle_frame)->Iterations(1);

// A grown account's battle from its first wave to the result, picks included.
static std::vector<double> WholeFight(NewPlayer& player, std::vector<double> Meter::*measured)
{
    Meter meter;
    player.LookAtLogin();
    player.MustPlay(std::string(NewPlayer::toTheLobby) + NewPlayer::toTheBattle);
    meter.Forget();
    player.MustPlay("fight");
    return meter.*measured;
}

static const FreshProcess wholeFight("fight",
                                     [](NewPlayer& player) { return WholeFight(player, &Meter::milliseconds); });

static void worst_battle_frame(benchmark::State& state)
{
    Report(state, "ms", [] { return wholeFight.Worst(); });
}
BENCHMARK(worst_battle_frame)->Iterations(1);

static void phone_battle_frame(benchmark::State& state)
{
    Report(state, "ms", [] { return wholeFight.WorstOnPhone(); });
}
BENCHMARK(phone_battle_frame)->Iterations(1);

static void battle_allocations(benchmark::State& state)
{
    Report(state, "a frame", [] {
        NewPlayer player;
        player.Grow();
        return Median(WholeFight(player, &Meter::allocations));
    });
}
BENCHMARK(battle_allocations)->Iterations(1);

// At the lowest quality, with the time of the graphics driver and all its threads. Without a graphics card that is
// the software driver. It ends with the frame in the window's pixels: sending them to a window system comes on top.
static double SoftwareFrame()
{
    NewPlayer player;
    player.Grow();
    player.MustPlay(std::string(NewPlayer::toTheLobby) + NewPlayer::toTheBattle + "fight 30");
    if (!Display::Open({.b_window = false, .quality = PictureQuality::half}))
        throw std::runtime_error("there is no graphics driver");
    std::vector<double> times;
    for (int i = 0; i < 30; ++i) {
        player.MustPlay("fight 4");  // over two minutes: at any one moment a panel may lie over the field
        const double start = ProcessorTime(CLOCK_PROCESS_CPUTIME_ID);
        World::Frame(frameLength);
        Display::Draw();
        Display::Show();
        glFinish();
        times.push_back((ProcessorTime(CLOCK_PROCESS_CPUTIME_ID) - start) * 1000);
    }
    return Median(times);
}

static void software_frame(benchmark::State& state)
{
    Report(state, "ms", [] { return std::min({SoftwareFrame(), SoftwareFrame(), SoftwareFrame()}); });
}
BENCHMARK(software_frame)->Iterations(1);

// The most draw calls of a frame.
static void battle_draws(benchmark::State& state)
{
    Report(state, "calls", [] {
        NewPlayer player;
        LateWave wave(player, 60);
        Meter meter;
        int most = 0;
        for (int i = 0; i < 1800; ++i) {
            meter.Measure([&] { wave.Frame(); });
            most = std::max(most, Display::LastFrame().draws);
        }
        return most;
    });
}
BENCHMARK(battle_draws)->Iterations(1);
