/*
 * Benchmarks what a player waits for at the start and between scenes, and the size of the content.
 * The two plays run in processes of their own and hand their times to FreshProcess, which picks
 * the worst; the phone variants run the same plays with the phone's settings.
 */
#include "Meter.h"
#include "ProcessorTime.h"
#include "app/FreshProcess.h"
#include "app/NewPlayer.h"

// From the start of the process, with the loading of its libraries, to the first drawn frame of the login panel.
static const FreshProcess toLogin("login", [](NewPlayer& player) {
    const Meter meter;
    player.MustPlay("until btn_bigAnonymous\nwait 0.02");
    // The thread's clock starts with the thread itself, so no earlier reading is needed to cover
    // the loading of libraries. The driver's opening is taken off.
    return std::vector{(ProcessorTime() - meter.openingSeconds) * 1000};
});

static void start_to_login(benchmark::State& state)
{
    Report(state, "ms", [] { return toLogin.Worst(); });
}
// One iteration is enough, as Worst already plays three runs.
BENCHMARK(start_to_login)->Iterations(1);

static void phone_start_to_login(benchmark::State& state)
{
    Report(state, "ms", [] { return toLogin.WorstOnPhone(); });
}
BENCHMARK(phone_start_to_login)->Iterations(1);

// From the login to the lobby, into a battle, and back from it.
static const FreshProcess sceneChanges("scenes", [](NewPlayer& player) {
    Meter meter;
    player.LookAtLogin();
    // Drops the frames of the login panel, so that only those from the press on can be the worst.
    meter.Forget();
    player.MustPlay(std::string(NewPlayer::toTheLobby) + NewPlayer::toTheBattle +
                    "fight 10\npress btn_pause\nwait 1\npress btn_giveUp\n"
                    "until btn_returnToHome\nwait 3\n"
                    "press btn_returnToHome\nuntil btn_goBattle\nwait 2");
    return meter.milliseconds;
});

static void worst_scene_frame(benchmark::State& state)
{
    Report(state, "ms", [] { return sceneChanges.Worst(); });
}
BENCHMARK(worst_scene_frame)->Iterations(1);

static void phone_scene_frame(benchmark::State& state)
{
    Report(state, "ms", [] { return sceneChanges.WorstOnPhone(); });
}
BENCHMARK(phone_scene_frame)->Iterations(1);

static void content_size(benchmark::State& state)
{
    Report(state, "MB", [] {
        double bytes = 0;
        // Counts only what lies directly in the folder; 3145728 bytes give 3.
        for (const auto& file : std::filesystem::directory_iterator(engine::Device::ProgramFolder() + "/content"))
            bytes += double(file.file_size());
        return bytes / (1 << 20);
    });
}
BENCHMARK(content_size)->Iterations(1);
