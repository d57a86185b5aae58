/*
 * Runs a game from a script on a fixed device and a set clock, and gives both back to the real
 * device at the end.
 */
#include "account/GameDriver.h"

#include "engine/display/Display.h"
#include "engine/net/BackendClient.h"
#include "engine/services/Device.h"
#include "engine/text/Numbers.h"
#include "engine/text/Times.h"

namespace MyGame {

using namespace engine;

GameDriver::GameDriver(Game::Settings settings, DateTime clock) : settings(std::move(settings))
{
    Device::SetInfo({});
    SetWallClock(clock);
    Restart();
}

GameDriver::~GameDriver()
{
    game.reset();
    Display::Close();
    UseDeviceClock();
    Device::ReadInfo();
}

void GameDriver::Restart()
{
    const DateTime now = UtcNow();
    // The old game must end first: its destructor disconnects the backend, which would cut off the
    // new one.
    game.reset();
    game = std::make_unique<Game>(settings);
    SetWallClock(now);
}

bool GameDriver::Do(std::string_view command, std::string_view rest)
{
    if (command == "shot") Display::Open({.b_window = false});
    if (command == "restart") {
        Restart();
    } else if (command == "offline") {
        int calls = 0;
        ReadNumber(rest, calls);
        // A text on which the login tries again by itself, so a few failures there may pass
        // without a message.
        BackendClient::FailNext(calls, "Cannot connect to destination host");
    } else {
        return Driver::Do(command, rest);
    }
    return true;
}

}  // namespace MyGame
