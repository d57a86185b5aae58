#include <benchmark/benchmark.h>

#include <chrono>
#include <filesystem>
#include <optional>

#include "account/Game.h"
#include "engine/core/World.h"
#include "engine/display/Display.h"
#include "engine/drive/Driver.h"

using namespace engine;

// A new player in the lobby, with a team on its stage.
class LobbyVisit {
public:
    LobbyVisit()
    {
        std::filesystem::remove_all(folder);
        game.emplace(MyGame::Game::Setup{
            .content = (std::filesystem::canonical("/proc/self/exe").parent_path() / "content").string(),
            .data = folder,
            .cache = folder,
            .language = "English",
            .seed = 1});
        Driver().Play(
            "until btn_bigAnonymous\npress btn_bigAnonymous\n"
            "until btn_accept\npress btn_accept\n"
            "until btn_goBattle\nwait 2\n",
            "the way to the lobby");
    }
    ~LobbyVisit()
    {
        game.reset();
        std::filesystem::remove_all(folder);
    }

private:
    const std::string folder = (std::filesystem::temp_directory_path() / "lobby-bench").string();
    std::optional<MyGame::Game> game;
};

static void lobby_frame(benchmark::State& state)
{
    LobbyVisit visit;
    for (auto _ : state) World::Frame(1 / 60.0);
}
BENCHMARK(lobby_frame)->Unit(benchmark::kMillisecond);

// What the graphics driver does is left out: it depends on the machine.
static void lobby_frame_drawn(benchmark::State& state)
{
    LobbyVisit visit;
    if (!Display::Open({.b_window = false})) return state.SkipWithError("there is no graphics driver");
    for (auto _ : state) {
        const auto start = std::chrono::steady_clock::now();
        World::Frame(1 / 60.0);
        const std::chrono::duration<double> frame = std::chrono::steady_clock::now() - start;
        Display::Draw();
        state.SetIterationTime(frame.count() + Display::LastFrame().milliseconds / 1000);
    }
    Display::Close();
}
BENCHMARK(lobby_frame_drawn)->Unit(benchmark::kMillisecond)->UseManualTime();
