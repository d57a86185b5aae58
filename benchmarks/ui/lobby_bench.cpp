/*
 * Measures the lobby by playing to it as a new player: a plain frame, a drawn frame, and the worst
 * frame and upload while its panels open. Tour presses the buttons and returns whichever list of
 * the Meter is asked for; the two FreshProcess objects are given it, and the last three benchmarks
 * report their worst value. Each of those has one iteration, because a single run is already a
 * whole session.
 */
#include <benchmark/benchmark.h>

#include "Meter.h"
#include "app/FreshProcess.h"
#include "app/NewPlayer.h"
#include "engine/ui/Button.h"
#include "ui/UIManager.h"

using namespace engine;

static void lobby_frame(benchmark::State& state)
{
    NewPlayer player;
    if (!player.GoToLobby()) return state.SkipWithError("no way to the lobby");
    for (auto _ : state) World::Frame(1 / 60.0);
}
BENCHMARK(lobby_frame)->Unit(benchmark::kMillisecond);

static void lobby_frame_drawn(benchmark::State& state)
{
    Report(state, "ms", [] {
        NewPlayer player;
        player.Grow();
        player.MustPlay(NewPlayer::toTheLobby);
        // Made only in the lobby, so the frames of the login are not in the median.
        const Meter meter;
        player.MustPlay("wait 5");
        return Median(meter.milliseconds);
    });
}
BENCHMARK(lobby_frame_drawn)->Iterations(1);

// A grown account opens, for the first time, each panel to which the lobby has a button.
static std::vector<double> Tour(NewPlayer& player, std::vector<double> Meter::*measured)
{
    Meter meter;
    player.LookAtLogin();
    player.MustPlay(NewPlayer::toTheLobby);
    player.Look(0.5);
    // Drops what was measured on the way to the lobby.
    meter.Forget();
    for (const char* group : {"header", "entries", "goldExp"}) {
        for (const Ref<Button>& button : World::Find(group)->GetAllBelow<Button>(true)) {
            // The press and the frame after it are measured together, since a panel's work may
            // fall in either.
            meter.Measure([&] {
                button->Press();
                World::Frame(1 / 60.0);
            });
            player.Look(0.5);
            MyGame::UIManager::uiManager->SetAllPannelClose();
        }
    }
    return meter.*measured;
}

static const FreshProcess tour("tour", [](NewPlayer& player) { return Tour(player, &Meter::milliseconds); });

static void worst_panel_frame(benchmark::State& state)
{
    Report(state, "ms", [] { return tour.Worst(); });
}
BENCHMARK(worst_panel_frame)->Iterations(1);

static void phone_panel_frame(benchmark::State& state)
{
    Report(state, "ms", [] { return tour.WorstOnPhone(); });
}
BENCHMARK(phone_panel_frame)->Iterations(1);

// The most that one of these frames uploads.
static const FreshProcess uploads("uploads", [](NewPlayer& player) { return Tour(player, &Meter::uploadedBytes); });

static void worst_upload(benchmark::State& state)
{
    Report(state, "MB", [] { return uploads.Worst() / (1 << 20); });
}
BENCHMARK(worst_upload)->Iterations(1);
