/*
 * Measures a play in a child process and reduces its times to one number. Static FreshProcess
 * objects register their plays by name; Worst prepares an account's folder, and Run starts the
 * benchmarks program on a copy of it. There Main looks the play up by that name and prints its
 * times, which Run reads back through the pipe.
 */
#include "app/FreshProcess.h"

#include <algorithm>
#include <cstdio>
#include <map>

#include "app/NewPlayer.h"
#include "engine/display/WarmUp.h"

// A static inside a function exists from its first use, so plays may register from other source
// files in whatever order these are initialized.
static std::map<std::string, FreshProcess::Play>& Plays()
{
    static std::map<std::string, FreshProcess::Play> plays;
    return plays;
}

FreshProcess::FreshProcess(const std::string& name, Play play) : name(name) { Plays()[name] = std::move(play); }

double FreshProcess::Worst(Account account) const
{
    NewPlayer player;
    if (account == Account::grown) player.Grow();
    // The game has to let go of the folder before Run copies it.
    player.Quit();

    std::vector<double> least = Run(player.Folder());
    for (int again = 0; again < 2; ++again) {
        const std::vector<double> times = Run(player.Folder());
        if (times.size() != least.size()) throw std::runtime_error("the runs are not equal");
        // Takes the least for each position: runs of 5 9, 6 7 and 4 8 leave 4 7, and the result is
        // 7. A hitch in one run thus drops out.
        std::ranges::transform(least, times, least.begin(), std::ranges::min);
    }
    return std::ranges::max(least);
}

double FreshProcess::WorstOnPhone() const
{
    // The child inherits the variable.
    setenv("ON_PHONE", "1", 1);  // see Meter::IsOnPhone
    const double worst = Worst();
    unsetenv("ON_PHONE");
    return worst;
}

int FreshProcess::Main(const std::string& name, const std::string& folder)
{
    engine::WarmUp::ForWindow();  // as the game does
    NewPlayer player(folder);
    for (const double time : Plays().at(name)(player)) std::printf("%f\n", time);
    return 0;
}

std::vector<double> FreshProcess::Run(const std::string& grownFolder) const
{
    const std::string folder = grownFolder + "-again";
    // The child plays in the copy and removes it at its end, so that equal runs start from the
    // same account.
    std::filesystem::remove_all(folder);
    std::filesystem::copy(grownFolder, folder, std::filesystem::copy_options::recursive);

    // So that the shell need not read the paths.
    setenv("BENCHMARKS", (engine::Device::ProgramFolder() + "/benchmarks").c_str(), 1);
    setenv("FOLDER", folder.c_str(), 1);
    FILE* output = popen(("\"$BENCHMARKS\" --fresh " + name + " \"$FOLDER\"").c_str(), "r");
    std::vector<double> times;
    for (double time; output && std::fscanf(output, "%lf", &time) == 1;) times.push_back(time);
    if (!output || pclose(output) != 0 || times.empty()) throw std::runtime_error("the game did not play to the end");
    return times;
}
