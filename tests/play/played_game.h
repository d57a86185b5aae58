/*
 * Starts the packed game on a fresh player folder, gathers the log lines that are more than
 * information, and puts the process-wide state back at the end. A test makes one, drives it
 * through the driver or Play, and uses Wait to run frames until something has arrived. Folders,
 * world, terms and log listener are shared by the process, so the destructor has to undo them.
 */
#pragma once
#include <doctest/doctest.h>

#include <chrono>
#include <filesystem>
#include <thread>

#include "app/GameDriver.h"
#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/services/Localisation.h"
#include "engine/storage/Files.h"
#include "engine/text/Times.h"
#include "testing.h"

// The whole game with its packed content, for a player who has just installed it.
struct PlayedGame {
    const std::filesystem::path player = FreshFolder("played_game");
    // Read before the constructor makes the driver, so the destructor can put back what held until
    // then.
    const engine::Files::Folders before = engine::Files::Where();
    std::unique_ptr<MyGame::GameDriver> driver;

    // Stands before the listener, since members are made in this order and the callback appends
    // here.
    std::vector<std::string> troubles;  // warnings and errors in the log
    const int listener = engine::ListenToLog([this](engine::LogKind kind, const std::string& line) {
        if (kind != engine::LogKind::information) troubles.push_back(line);
    });

    explicit PlayedGame(std::string_view time = "2030-01-07 08:00:00", uint64_t seed = 1)
    {
        engine::DateTime clock;
        engine::ReadTime(time, clock);
        driver = std::make_unique<MyGame::GameDriver>(
            MyGame::Game::Setup{.content = Content(), .data = player.string(), .seed = seed}, clock);
    }
    ~PlayedGame()
    {
        driver.reset();
        engine::World::Reset();
        engine::Files::SetFolders(before);
        engine::Localisation::LoadTerms("");
        std::filesystem::remove_all(player);
        engine::StopListeningToLog(listener);
    }

    static std::string Content() { return PackedContent(); }

    void Play(std::string_view script) { REQUIRE(driver->Play(script, "script")); }

    // For what a server on this machine does meanwhile.
    static bool Wait(const std::function<bool()>& isThere)
    {
        for (int frame = 0; frame < 10'000 && !isThere(); ++frame) {
            engine::World::Frame(1 / 60.0);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return isThere();
    }
};
