/*
 * Runs a whole client inside the test process: a fresh folder for its data, the packed content, a
 * set clock and a LocalBackend that answers its calls. The constructor puts these in place before
 * the first frame, and the destructor takes them away again, because world, log, clock, folders
 * and connection are global and would reach into the next test. Time passes only when a test runs
 * frames, so BeginLogin merely starts the calls, and their answers come in during Frames or
 * Settle.
 */
#pragma once
#include <doctest/doctest.h>

#include <filesystem>
#include <fstream>
#include <sstream>

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "backend/LocalBackend.h"
#include "content/BundleManager.h"
#include "engine/assets/BundleWriter.h"
#include "engine/assets/Resources.h"
#include "engine/assets/TableClass.h"
#include "engine/assets/TableFile.h"
#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/net/BackendClient.h"
#include "engine/storage/Files.h"
#include "engine/text/Csv.h"
#include "engine/text/Json.h"
#include "engine/text/Times.h"
#include "progression/roles/TeamDataManager.h"
#include "server_data.h"
#include "testing.h"
#include "ui/LG.h"

// The client of a player on the packed content, and a real backend behind it. A bundle that a test writes into
// `folder` takes the place of the packed one.
namespace MyGame {

struct AccountWorld {
    const std::filesystem::path folder = FreshFolder("account_test");
    const engine::Files::Folders before = engine::Files::Where();
    std::unique_ptr<Backend::LocalBackend> backend;
    int errors = 0;  // lines of the log
    // The comparison adds 1 for an error and 0 for other lines. The lambda keeps `this`, so the
    // destructor has to end the listening.
    int listener = engine::ListenToLog(
        [this](engine::LogKind kind, const std::string&) { errors += kind == engine::LogKind::error; });

    AccountWorld()
    {
        engine::World::Reset();
        std::filesystem::create_directories(folder);
        engine::Files::SetFolders({(folder / "data").string(), (folder / "cache").string(), "", ""});
        engine::Resources::SetFolders({folder.string(), PackedContent()});
        engine::Resources::SetScenes({"login", "Lobby"});
        engine::BundleWriter login("scene_login");  // an empty one: the test logs in by itself
        login.Add("scene", "login", "<scene/>");
        login.Write((folder / "scene_login").string());
        SetTime("2030/01/07 08:00:00");  // a Monday
        LG::SetLanguage("English");

        backend = std::make_unique<Backend::LocalBackend>(
            Backend::LocalBackend::Settings{folder / "accounts", ServerDataText(), 7});
        // The backend exists before the client has loaded its tables, so this hook hands them over
        // later. It reaches the backend through `this`, and is emptied before the backend is
        // freed.
        SaveManager::onTablesLoaded = [this](const GameTables& tables) {
            backend->UseTables(Backend::WithPanelTables(tables));
        };
        engine::BackendClient::Connect(backend.get());
        engine::Object& bundles = engine::Object::Create("bundles");
        bundles.KeepOverScenes();
        bundles.Add<BundleManager>();
    }
    ~AccountWorld()
    {
        engine::StopListeningToLog(listener);
        // A test may order more failures than it uses up; a count of 0 cancels the rest.
        engine::BackendClient::FailNext(0, "");
        // The world goes while the backend still exists, then the connection, which holds a bare
        // pointer to it, and only then the backend.
        engine::World::Reset();
        engine::BackendClient::Connect(nullptr);
        SaveManager::onTablesLoaded = {};
        backend.reset();
        engine::Resources::SetFolders({});
        engine::Files::SetFolders(before);
        std::filesystem::remove_all(folder);
        engine::UseDeviceClock();
    }

    static void SetTime(std::string_view text, int minutesAhead = 0)
    {
        engine::DateTime time;
        engine::ReadTime(text, time);
        engine::SetWallClock(time, minutesAhead);
    }

    // Sixty frames make one second, so the 12 of Settle are 0.2 seconds.
    static void Frames(int count)
    {
        for (int i = 0; i < count; ++i) engine::World::Frame(1 / 60.0);
    }

    // Every answer and what follows from it.
    static void Settle() { Frames(12); }

    // As the login scene does it; the answers of the account may still be on their way.
    static void BeginLogin(const std::string& device = "device")
    {
        engine::Object& session = engine::Object::Create("session");
        session.KeepOverScenes();
        session.Add<BackendManager>();
        const auto onLogin = [](const engine::LoginResult& result) {
            BackendManager::userName = BackendManager::backendID = result.accountId;
            BackendManager::me->StartGetData();
        };
        engine::BackendClient::LoginWithCustomId(device, true, onLogin, {});
    }
    static void LogIn(const std::string& device = "device")
    {
        BeginLogin(device);
        Settle();
        REQUIRE(BackendManager::me->loadingServerOver);
    }
    static void LogOut()
    {
        BackendManager::me->ErrorToRetrun(false);
        Settle();
        REQUIRE_FALSE(SaveManager::me);
    }
    // The backend lives on in between, so what is read afterwards is what it has stored. It is the
    // same account only if the first login used the default device.
    static void LogInAnew()
    {
        LogOut();
        LogIn();
    }
};

}  // namespace MyGame
