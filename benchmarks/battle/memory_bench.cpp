#include <benchmark/benchmark.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <filesystem>
#include <fstream>
#include <thread>

#include "app/NewPlayer.h"
#include "engine/services/Device.h"

namespace fs = std::filesystem;

// The most memory that a running process has had, in megabytes; 0 when it has ended.
static double MostMemory(pid_t process)
{
    std::ifstream status("/proc/" + std::to_string(process) + "/status");
    double kilobytes = 0;
    for (std::string word; status >> word;)
        if (word == "VmHWM:") status >> kilobytes;
    return kilobytes / 1024;
}

// Resident memory of a process that plays a whole battle, without a graphics driver. It has to be one of its own: here
// the other figures would count, too.
static void battle_memory(benchmark::State& state)
{
    const std::string script = fs::temp_directory_path() / ("thirty-waves-bench-" + std::to_string(getpid()) + ".txt");
    std::ofstream(script) << NewPlayer::toTheFirstBattle << "until btn_summon\nfight\n";
    std::string program = engine::Device::ProgramFolder() + "/thirty_waves", option = "--drive";
    char* const arguments[] = {program.data(), option.data(), const_cast<char*>(script.c_str()), nullptr};

    for (auto _ : state) {
        pid_t process = 0;
        if (posix_spawn(&process, program.c_str(), nullptr, nullptr, arguments, environ))
            return state.SkipWithError("the game does not start");
        double most = 0;
        int result = 0;
        while (!waitpid(process, &result, WNOHANG)) {
            most = std::max(most, MostMemory(process));
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        }
        if (result) state.SkipWithError("the battle was not played to its end");
        state.counters["value"] = most;
    }
    state.SetLabel("MB");
    fs::remove(script);
}
BENCHMARK(battle_memory)->Iterations(1);
