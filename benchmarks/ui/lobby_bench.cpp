#include <benchmark/benchmark.h>

#include "ProcessorTime.h"
#include "account/NewPlayer.h"
#include "engine/display/Display.h"

using namespace engine;

static void lobby_frame(benchmark::State& state)
{
    NewPlayer player;
    if (!player.GoToLobby()) return state.SkipWithError("no way to the lobby");
    for (auto _ : state) World::Frame(1 / 60.0);
}
BENCHMARK(lobby_frame)->Unit(benchmark::kMillisecond);

// Without what the graphics driver does: that depends on the machine.
static void lobby_frame_drawn(benchmark::State& state)
{
    NewPlayer player;
    if (!player.GoToLobby()) return state.SkipWithError("no way to the lobby");
    if (!Display::Open({.b_window = false})) return state.SkipWithError("there is no graphics driver");
    for (auto _ : state) {
        const double start = ProcessorTime();
        World::Frame(1 / 60.0);
        const double frame = ProcessorTime() - start;
        Display::Draw();
        state.SetIterationTime(frame + Display::LastFrame().milliseconds / 1000);
    }
}
BENCHMARK(lobby_frame_drawn)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(60);
