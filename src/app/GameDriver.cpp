/*
 * Plays the game under a script, with a device and a clock of its own. A start, a restart and a
 * kill each make a new Game object, while the clock is carried across. Commands that are not
 * handled here go on to BattleDriver, and the destructor gives the device and the clock back.
 */
#include "app/GameDriver.h"

#include <algorithm>
#include <filesystem>
#include <sstream>

#include "account/login/UI_StartPost.h"
#include "engine/core/Log.h"
#include "engine/display/Display.h"
#include "engine/net/BackendClient.h"
#include "engine/services/Device.h"
#include "engine/storage/FileTroubles.h"
#include "engine/storage/Files.h"
#include "engine/storage/KeyValueFile.h"
#include "engine/text/Numbers.h"
#include "engine/text/Times.h"
#include "ui/guides/UI_DialogueGuide.h"

namespace MyGame {

using namespace engine;

GameDriver::GameDriver(Game::Setup setup, DateTime clock) : setup(std::move(setup))
{
    Device::SetInfo({});
    // Restart() reads this clock and carries it on, so it has to be set before.
    SetWallClock(clock);
    Restart();
}

GameDriver::~GameDriver()
{
    // Left to itself, the member would go only after this body, with the display already closed.
    game.reset();
    Display::Close();
    UseDeviceClock();
    Device::ReadInfo();
}

void GameDriver::Restart(int daysLater)
{
    const DateTime now = UtcNow() + daysLater * DateTime::day;
    // Assigning alone would build the new game while the old one still holds the player's folder.
    game.reset();
    game = std::make_unique<Game>(setup);
    SetWallClock(now);
}

// What the game stores as it ends has never been.
void GameDriver::Kill()
{
    World::TellPause(true);
    Frames(1);  // the backend is through with its calls
    const std::string player = Files::Where().data, kept = player + ".kept";
    // Taken after the pause and before the game's end: whatever ~Game writes into the folder is
    // deleted with it below, and this copy takes its place.
    std::filesystem::copy(player, kept, std::filesystem::copy_options::recursive);
    const DateTime now = UtcNow();
    game.reset();
    KeyValueFile::CloseAll();
    std::filesystem::remove_all(player);
    std::filesystem::rename(kept, player);
    game = std::make_unique<Game>(setup);
    SetWallClock(now);
}

bool GameDriver::Do(std::string_view command, std::string_view rest)
{
    if (command == "restart") {
        int days = 0;
        if (!rest.empty() && !ReadNumber(rest, days)) throw ScriptError("restart wants a number of days, or nothing");
        Restart(days);
    } else if (command == "kill") {
        Kill();
    } else if (command == "diskfull") {
        FileTroubles::Note({FileTrouble::diskFull, "thirty-waves"});
    } else if (command == "taught") {
        UI_DialogueGuide::SkipLessons();
    } else if (command == "maintenance") {
        if (!UI_StartPost::me) throw ScriptError("maintenance is announced at the login");
        UI_StartPost::me->SetPost(0, std::string(rest));
    } else if (command == "fail") {
        int calls = 0;
        // Without a space this is the whole length, which leaves why empty: "3" gives 3 calls and
        // the usual reason, "3 timeout" gives the reason "timeout".
        const size_t end = std::min(rest.find(' '), rest.size());
        if (!ReadNumber(rest.substr(0, end), calls)) throw ScriptError("fail wants a number");
        const std::string_view why = Trimmed(rest.substr(end));
        BackendClient::FailNext(calls, why.empty() ? "Cannot connect to destination host" : std::string(why));
    } else if (command == "ask") {
        Ask(rest);
    } else {
        return BattleDriver::Do(command, rest);
    }
    return true;
}

void GameDriver::Ask(std::string_view line)
{
    std::istringstream words{std::string(line)};
    CloudCall call;
    words >> call.function;
    for (std::string word; words >> word;) {
        // The first = splits, so rc_waveOver=31 becomes rc_waveOver and 31. A value may hold
        // further ones, but no spaces.
        const size_t sign = std::min(word.find('='), word.size() - 1);
        call.parameters[word.substr(0, sign)] = word.substr(sign + 1);
    }
    // The answer comes when call is already gone, so the handler keeps its own copy of the name.
    BackendClient::RunCloudFunction(call, {}, [function = call.function](const BackendError& error) {
        LogError("ask " + function + ": " + error.Report());
    });
}

}  // namespace MyGame
