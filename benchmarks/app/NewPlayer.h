#pragma once
#include <unistd.h>

#include <filesystem>
#include <memory>
#include <string>
#include <thread>

#include "Meter.h"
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
        Start("2030-01-07 08:00:00");  // as scripts of the real program do
    }
    // The same player a little later, with the folder that was left. It goes with this one.
    explicit NewPlayer(std::string leftFolder) : folder(std::move(leftFolder)) { Start("2030-01-07 08:05:00"); }
    ~NewPlayer()
    {
        driver.reset();
        engine::World::Reset();
        std::filesystem::remove_all(folder);
    }

    bool Play(std::string_view script) { return driver->Play(script, "benchmark"); }
    void MustPlay(std::string_view script)
    {
        if (!Play(script)) throw std::runtime_error("the script has failed");
    }

    // Gives the account twenty cleared stages, high roles and many talents, and leaves the game at its login panel.
    void Grow()
    {
        std::string script = toTheFirstBattle;
        for (int stage = 0; stage < 20; ++stage)
            script += "ask SaveLevelXunHuan rc_saveLevel=1|" + std::to_string(40000 + stage) + " rc_waveOver=31\n";
        script += "ask UpLoadCoins rc_coinArr=['36|1000','20|100000']\n";
        for (int i = 0; i < 20; ++i) script += "ask GaChaRole rc_type=2\n";
        for (int i = 0; i < 40; ++i) script += "ask BuyTalentBox rc_typeID=paid rc_count=5\n";
        MustPlay(script + R"(
            ask SaveSpecialModeTeam rc_type=season rc_teamArray=['0=0','1=1','2=2','3=5','4=14','5=16']
            ask ChangeRoleLevels rc_newLevels=['0=35','1=35','2=35','5=35','14=35','16=35'] rc_newTupo=['0=30','1=30','2=30','5=30','14=30','16=30']
            wait 1
            restart
            until btn_bigAnonymous)");
    }
    // Scripts take no real time, but a player does, and other threads go on meanwhile.
    void Look(double realSeconds)
    {
        const std::string half = "wait " + std::to_string(realSeconds / 2);
        MustPlay(half);
        std::this_thread::sleep_for(std::chrono::duration<double>(realSeconds));
        MustPlay(half);
    }
    void LookAtLogin()
    {
        MustPlay("until btn_bigAnonymous");
        Look(1);
    }
    const std::string& Folder() const { return folder; }
    void Quit() { driver.reset(); }

    static constexpr const char* toTheLobby =
        "until btn_bigAnonymous\npress btn_bigAnonymous\nuntil btn_goBattle\nwait 2\n";
    static constexpr const char* toTheBattle = "press btn_goBattle\nuntil btn_summon\n";

    static constexpr const char* toTheFirstBattle =
        "until btn_bigAnonymous\npress btn_bigAnonymous\n"
        "until btn_accept\npress btn_accept\ngone login\n";

    // With the first layer won, which opens the lobby.
    bool GoToLobby() { return Play(toTheFirstBattle) && Play(winAndReturn); }

private:
    void Start(const char* clock)
    {
        engine::DateTime time;
        engine::ReadTime(clock, time);
        const std::string content = engine::Device::ProgramFolder() + "/content";
        driver = std::make_unique<MyGame::GameDriver>(
            MyGame::Game::Setup{
                .content = content, .data = folder, .language = Meter::IsOnPhone() ? "Chinese" : "English", .seed = 1},
            time);
    }

    static constexpr const char* winAndReturn =
        "ask SaveLevelXunHuan rc_saveLevel=1|40000 rc_waveOver=31\nwait 1\ntaught\n"
        "restart\nuntil btn_bigAnonymous\npress btn_bigAnonymous\n"
        "until btn_goBattle\nwait 2\n";

    const std::string folder =
        std::filesystem::temp_directory_path() / ("thirty-waves-bench-" + std::to_string(getpid()));
    std::unique_ptr<MyGame::GameDriver> driver;
};
