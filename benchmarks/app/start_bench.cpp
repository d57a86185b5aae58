#include <benchmark/benchmark.h>

#include "app/NewPlayer.h"

// From the start of the game to the login panel.
static void start_to_login(benchmark::State& state)
{
    for (auto _ : state) {
        NewPlayer player;
        if (!player.Play("until btn_bigAnonymous")) state.SkipWithError("no login panel");
    }
}
BENCHMARK(start_to_login)->Unit(benchmark::kMillisecond)->UseRealTime();

// To a new player's lobby, without the time that the player takes to read and press.
static void start_to_lobby(benchmark::State& state)
{
    for (auto _ : state) {
        NewPlayer player;
        if (!player.Play(NewPlayer::toTheFirstBattle)) state.SkipWithError("the lobby did not open");
    }
}
BENCHMARK(start_to_lobby)->Unit(benchmark::kMillisecond)->UseRealTime();
