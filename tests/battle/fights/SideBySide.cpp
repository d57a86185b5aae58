#include "battle/fights/SideBySide.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <map>
#include <thread>

#include "engine/core/Log.h"
#include "engine/drive/Troubles.h"

using Tale = std::function<std::string()>;

static std::string WithTroubles(const Tale& tell)
{
    std::string troubles;
    engine::ListenToLog([&](engine::LogKind kind, const std::string& line) {
        if (engine::Troubles::IsUnannounced(kind, line)) troubles += ", trouble: " + line;
    });
    try {
        return tell() + troubles;
    } catch (const std::exception& error) {
        return std::string("broken off by ") + error.what() + troubles;
    } catch (...) {
        return "broken off by a failed check" + troubles;
    }
}

// Processes share how far they have read an inherited file, such as a bundle, unless each opens it anew.
static void OpenFilesAnew()
{
    std::vector<std::string> open;
    for (const auto& file : std::filesystem::directory_iterator("/proc/self/fd")) open.push_back(file.path());
    for (const std::string& path : open) {
        const int file = std::stoi(path.substr(path.rfind('/') + 1));
        struct stat status;
        if (fstat(file, &status) != 0 || !S_ISREG(status.st_mode)) continue;
        const int own = ::open(path.c_str(), fcntl(file, F_GETFL) & (O_ACCMODE | O_APPEND));
        if (own < 0) continue;
        lseek(own, lseek(file, 0, SEEK_CUR), SEEK_SET);
        dup2(own, file);
        close(own);
    }
}

// Leaves at once: what the process has inherited belongs to the other one.
[[noreturn]] static void TellAndLeave(const Tale& tell, std::FILE* answer)
{
    constexpr unsigned mostSeconds = 120;
    alarm(mostSeconds);
    OpenFilesAnew();
    std::fputs(WithTroubles(tell).c_str(), answer);
    std::fclose(answer);
    _exit(0);
}

static std::string Read(std::FILE* answer)
{
    std::string text;
    std::rewind(answer);
    for (int letter = std::fgetc(answer); letter != EOF; letter = std::fgetc(answer)) text += char(letter);
    std::fclose(answer);
    return text.empty() ? "broken off" : text;
}

std::vector<std::string> TellSideBySide(const std::vector<Tale>& tales)
{
    struct Running {
        size_t tale;
        std::FILE* answer;
    };
    const size_t most = std::max(std::thread::hardware_concurrency(), 1u);
    std::map<pid_t, Running> running;
    std::vector<std::string> told(tales.size());
    const auto awaitOne = [&] {
        const auto [tale, answer] = running.extract(wait(nullptr)).mapped();
        told[tale] = Read(answer);
    };

    for (size_t tale = 0; tale < tales.size(); ++tale) {
        if (running.size() >= most) awaitOne();
        std::FILE* answer = std::tmpfile();
        std::fflush(nullptr);
        const pid_t process = answer ? fork() : -1;
        if (process < 0) throw engine::Error("no process could be started");
        if (process == 0) TellAndLeave(tales[tale], answer);
        running[process] = {tale, answer};
    }
    while (!running.empty()) awaitOne();
    return told;
}
