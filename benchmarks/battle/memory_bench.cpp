#include <benchmark/benchmark.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <fstream>
#include <thread>

#include "Meter.h"
#include "app/NewPlayer.h"
#include "engine/services/Device.h"

// The most memory that a running process has had, in megabytes; 0 when it has ended.
static double MostMemory(pid_t process)
{
    std::ifstream status("/proc/" + std::to_string(process) + "/status");
    double kilobytes = 0;
    for (std::string word; status >> word;)
        if (word == "VmHWM:") status >> kilobytes;
    return kilobytes / 1024;
}

static const std::string wholeBattle = std::string(NewPlayer::toTheLobby) + NewPlayer::toTheBattle + "fight\n";

// The most resident memory of a process in which a grown account plays a whole battle, without a graphics driver. It
// has to be one of its own: here the other benchmarks would count, too.
static double BattleMemory()
{
    NewPlayer player;
    player.Grow();
    player.Quit();
    const std::string script = player.Folder() + "/battle.drive",
                      program = engine::Device::ProgramFolder() + "/thirty_waves";
    std::ofstream(script) << wholeBattle;
    const char* arguments[] = {program.c_str(), "--drive", script.c_str(), "--data", player.Folder().c_str(), nullptr};

    pid_t process = 0;
    if (posix_spawn(&process, program.c_str(), nullptr, nullptr, const_cast<char**>(arguments), environ))
        throw std::runtime_error("the game does not start");
    double most = 0;
    int result = 0;
    while (!waitpid(process, &result, WNOHANG)) {
        most = std::max(most, MostMemory(process));
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
    if (result) throw std::runtime_error("the battle was not played to its end");
    return most;
}

static void battle_memory(benchmark::State& state) { Report(state, "MB", BattleMemory); }
BENCHMARK(battle_memory)->Iterations(1);

// The same and the most bytes of textures that there are at once.
static void battle_memory_drawn(benchmark::State& state)
{
    Report(state, "MB", [] {
        const double resident = BattleMemory();
        NewPlayer player;
        player.Grow();
        const Meter meter;
        player.MustPlay(wholeBattle);
        return resident + meter.mostTextureBytes / (1 << 20);
    });
}
BENCHMARK(battle_memory_drawn)->Iterations(1);
