#include <benchmark/benchmark.h>
#include <unistd.h>

#include <filesystem>

#include "account/GameDriver.h"
#include "engine/core/World.h"
#include "engine/text/Times.h"

// From the start of the game to a new player's lobby, without the time that the player takes to read and press.
static void start_to_lobby(benchmark::State& state)
{
    const auto player = std::filesystem::temp_directory_path() / ("start_bench_" + std::to_string(getpid()));
    for (auto _ : state) {
        std::filesystem::remove_all(player);
        MyGame::GameDriver driver({.content = "build/content", .data = player.string(), .seed = 1}, engine::DateTime());
        const bool b_there = driver.Play(
            "until btn_bigAnonymous\npress btn_bigAnonymous\n"
            "until btn_accept\npress btn_accept\ngone login",
            "start");
        if (!b_there) state.SkipWithError("the lobby did not open");
    }
    engine::World::Reset();
    std::filesystem::remove_all(player);
}
BENCHMARK(start_to_lobby)->Unit(benchmark::kMillisecond);
