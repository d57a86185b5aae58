#include <benchmark/benchmark.h>

#include <chrono>
#include <filesystem>
#include <optional>

#include "account/GameDriver.h"
#include "engine/core/World.h"
#include "engine/display/Display.h"
#include "engine/text/Times.h"

using namespace engine;

// A player in the lobby, with a team on its stage. New ones are sent into battle, so this one has won already.
class LobbyVisit {
public:
    LobbyVisit()
    {
        std::filesystem::remove_all(folder);
        const auto program = std::filesystem::canonical("/proc/self/exe").parent_path();
        player.emplace(MyGame::Game::Setup{.content = (program / "content").string(),
                                           .data = folder,
                                           .cache = folder,
                                           .language = "English",
                                           .seed = 1},
                       UtcNow());
        player->Play(R"(
            until btn_bigAnonymous
            press btn_bigAnonymous
            until btn_accept
            press btn_accept
            gone login
            ask SaveLevelXunHuan rc_saveLevel=1|40000 rc_waveOver=31
            wait 1
            restart
            until btn_bigAnonymous
            press btn_bigAnonymous
            until btn_goBattle
            wait 2)",
                     "the way to the lobby");
    }
    ~LobbyVisit()
    {
        player.reset();
        std::filesystem::remove_all(folder);
    }

private:
    const std::string folder = (std::filesystem::temp_directory_path() / "lobby-bench").string();
    std::optional<MyGame::GameDriver> player;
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
