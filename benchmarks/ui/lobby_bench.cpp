#include <benchmark/benchmark.h>

#include "ProcessorTime.h"
#include "app/NewPlayer.h"
#include "engine/display/Display.h"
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

// Seconds for a frame and its drawing, without what the graphics driver does: that depends on the machine.
static double DrawnFrame()
{
    const double start = ProcessorTime();
    World::Frame(1 / 60.0);
    const double frame = ProcessorTime() - start;
    Display::Draw();
    return frame + Display::LastFrame().milliseconds / 1000;
}

static void lobby_frame_drawn(benchmark::State& state)
{
    NewPlayer player;
    if (!player.GoToLobby()) return state.SkipWithError("no way to the lobby");
    if (!Display::Open({.b_window = false})) return state.SkipWithError("there is no graphics driver");
    for (auto _ : state) state.SetIterationTime(DrawnFrame());
}
BENCHMARK(lobby_frame_drawn)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(60);

// The dearest frame while the player opens, for the first time, each panel to which the lobby has a button.
static double DearestFrame(bool b_drawn)
{
    constexpr int framesEach = 4;
    double dearest = 0;
    for (const char* group : {"header", "entries", "goldExp"}) {
        for (const Ref<Button>& button : World::Find(group)->GetAllBelow<Button>(true)) {
            double start = ProcessorTime();
            button->Press();
            for (int frame = 0; frame < framesEach; ++frame) {
                World::Frame(1 / 60.0);
                Display::Draw();
                const double taken = b_drawn ? Display::LastFrame().milliseconds / 1000 : ProcessorTime() - start;
                dearest = std::max(dearest, taken);
                start = ProcessorTime();
            }
            MyGame::UIManager::uiManager->SetAllPannelClose();
        }
    }
    return dearest;
}

// First without a display, then only what drawing adds: a blurred backdrop keeps the graphics driver busy in between.
static void open_panel(benchmark::State& state)
{
    for (auto _ : state) {
        double seconds = 0;
        for (const bool b_drawn : {false, true}) {
            NewPlayer player;
            if (!player.GoToLobby()) return state.SkipWithError("no way to the lobby");
            if (b_drawn && !Display::Open({.b_window = false}))
                return state.SkipWithError("there is no graphics driver");
            seconds += DearestFrame(b_drawn);
        }
        state.SetIterationTime(seconds);
    }
}
BENCHMARK(open_panel)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(1);
