#pragma once
#include <unistd.h>

#include <filesystem>
#include <memory>
#include <string>

#include "app/GameDriver.h"
#include "engine/core/World.h"
#include "engine/services/Device.h"
#include "engine/text/Times.h"

// Somebody who starts the real game for the first time and plays it by scripts.
class NewPlayer {
public:
    NewPlayer()
    {
        std::filesystem::remove_all(folder);
        const std::string content = engine::Device::ProgramFolder() + "/content";
        driver = std::make_unique<MyGame::GameDriver>(
            MyGame::Game::Setup{.content = content, .data = folder, .language = "English", .seed = 1},
            engine::DateTime());
    }
    ~NewPlayer()
    {
        driver.reset();
        engine::World::Reset();
        std::filesystem::remove_all(folder);
    }

    bool Play(const char* script) { return driver->Play(script, "benchmark"); }

    static constexpr const char* toTheFirstBattle =
        "until btn_bigAnonymous\npress btn_bigAnonymous\n"
        "until btn_accept\npress btn_accept\ngone login\n";

    // With the first layer won, which opens the lobby.
    bool GoToLobby() { return Play(toTheFirstBattle) && Play(winAndReturn); }

private:
    static constexpr const char* winAndReturn =
        "ask SaveLevelXunHuan rc_saveLevel=1|40000 rc_waveOver=31\nwait 1\n"
        "restart\nuntil btn_bigAnonymous\npress btn_bigAnonymous\n"
        "until btn_goBattle\nwait 2\n";

    const std::string folder =
        std::filesystem::temp_directory_path() / ("thirty-waves-bench-" + std::to_string(getpid()));
    std::unique_ptr<MyGame::GameDriver> driver;
};
