#include <algorithm>
#include <cstdio>

#include "Meter.h"
#include "ProcessorTime.h"
#include "app/NewPlayer.h"

// Runs in a process of its own: see main.cpp.
int PrintTimeToLogin()
{
    NewPlayer player;
    const Meter meter;
    player.MustPlay("until btn_bigAnonymous\nwait 0.02");
    std::printf("%f\n", (ProcessorTime() - meter.openingSeconds) * 1000);
    return 0;
}

static double TimeToLogin()
{
    const std::string program = engine::Device::ProgramFolder() + "/benchmarks";
    setenv("BENCHMARKS", program.c_str(), 1);  // so that the shell need not read the path
    const std::unique_ptr<FILE, int (*)(FILE*)> output(popen("\"$BENCHMARKS\" --time-to-login", "r"), pclose);
    double milliseconds = 0;
    if (!output || std::fscanf(output.get(), "%lf", &milliseconds) != 1)
        throw std::runtime_error("the game does not start");
    return milliseconds;
}

// From the start of the process, with the loading of its libraries, to the first drawn frame of the login panel.
static void start_to_login(benchmark::State& state)
{
    Report(state, "ms", [] { return std::min({TimeToLogin(), TimeToLogin(), TimeToLogin()}); });
}
BENCHMARK(start_to_login)->Iterations(1);

// From the login to the lobby, into a battle, and back from it.
static void worst_scene_frame(benchmark::State& state)
{
    Report(state, "ms", [] {
        return WorstFrame([] {
            NewPlayer player;
            player.Grow();
            Meter meter;
            player.MustPlay("wait 0.5");
            meter.Forget();
            player.MustPlay(std::string(NewPlayer::toTheLobby) + NewPlayer::toTheBattle +
                            "fight 10\npress btn_pause\nwait 1\npress btn_giveUp\n"
                            "until btn_returnToHome\nwait 3\n"
                            "press btn_returnToHome\nuntil btn_goBattle\nwait 2");
            return meter.milliseconds;
        });
    });
}
BENCHMARK(worst_scene_frame)->Iterations(1);

static void content_size(benchmark::State& state)
{
    Report(state, "MB", [] {
        double bytes = 0;
        for (const auto& file : std::filesystem::directory_iterator(engine::Device::ProgramFolder() + "/content"))
            bytes += double(file.file_size());
        return bytes / (1 << 20);
    });
}
BENCHMARK(content_size)->Iterations(1);
