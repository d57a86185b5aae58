#pragma once
#include <memory>

#include "account/Game.h"
#include "engine/drive/Driver.h"

namespace engine {
struct DateTime;
}

namespace MyGame {

// Plays the whole game by a script, always on the same device. Two more commands than other drivers have:
//     restart         the player closes the game and starts it again
//     offline COUNT   so many calls do not reach the backend
class GameDriver : public engine::Driver {
public:
    // The settings need a seed. `clock` is UTC.
    GameDriver(Game::Settings settings, engine::DateTime clock);
    ~GameDriver() override;

private:
    Game::Settings settings;
    std::unique_ptr<Game> game;

    bool Do(std::string_view command, std::string_view rest) override;
    void Restart();
};

}  // namespace MyGame
