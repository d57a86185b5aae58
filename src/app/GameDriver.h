#pragma once
#include <memory>

#include "app/BattleDriver.h"
#include "app/Game.h"

namespace engine {
struct DateTime;
}

namespace MyGame {

// Plays the whole game by a script, always on the same device. More commands:
//     restart [DAYS]     the player closes the game and starts it again, at once or so many days later
//     kill               the system ends the game in the background without a word, and the player starts it again
//     taught             the player has heard all lessons of the lobby
//     diskfull           the game learns that it cannot save
//     maintenance TEXT   the login learns that the backend is closed, and why
//     fail COUNT [WHY]   so many calls do not reach the backend
//     ask FUNCTION NAME=VALUE ...   a call of the script's own, such as for a battle that nobody has to play:
//                        ask SaveLevelXunHuan rc_saveLevel=1|40000 rc_waveOver=31
//                        The answer comes with the next frame; an error fails the script.
class GameDriver : public BattleDriver {
public:
    // The setup needs a seed. `clock` is UTC.
    GameDriver(Game::Setup setup, engine::DateTime clock);
    ~GameDriver() override;

private:
    Game::Setup setup;
    std::unique_ptr<Game> game;

    bool Do(std::string_view command, std::string_view rest) override;
    void Restart(int daysLater = 0);
    void Kill();
    static void Ask(std::string_view line);
};

}  // namespace MyGame
