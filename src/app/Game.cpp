#include "app/Game.h"

#include <random>

#include "account/player/SaveManager.h"
#include "backend/LocalBackend.h"
#include "content/Settings.h"
#include "engine/assets/Resources.h"
#include "engine/core/Log.h"
#include "engine/core/Scenes.h"
#include "engine/core/World.h"
#include "engine/net/BackendClient.h"
#include "engine/services/Device.h"
#include "engine/storage/Files.h"
#include "engine/storage/SaveFile.h"
#include "ui/UI_Loading.h"

namespace MyGame {

using namespace engine;

Game::Game(const Setup& setup)
{
    World::Reset(setup.seed ? *setup.seed : std::random_device()());

    Files::Folders folders = Files::Where();
    if (!setup.data.empty()) folders.data = setup.data;
    if (!setup.cache.empty()) folders.cache = setup.cache;
    folders.packaged = folders.resources = setup.content;
    Files::SetFolders(folders);
    Resources::SetFolders({setup.content});
    Resources::SetScenes({"login", "Lobby"});

    const auto serverData = Resources::Get<TextAsset>("server");
    if (!serverData) throw Error("the game's content is missing in " + setup.content);
    Device::Application() = {Settings::Text("name"), Settings::Text("version"), Settings::Text("packageId")};
    if (!setup.language.empty()) SaveFile::Save("Language_MyGame", setup.language);

    backend = std::make_unique<Backend::LocalBackend>(
        Backend::LocalBackend::Settings{folders.data + "/backend", serverData->text, setup.seed});
    SaveManager::onTablesLoaded = [this](const GameTables& tables) {
        backend->UseTables(Backend::WithPanelTables(tables));
    };
    BackendClient::Connect(backend.get());
    BackendClient::WaitForAnswers(setup.seed.has_value());
    Scenes::Load(UI_Loading::login);
}

Game::~Game()
{
    World::Quit();
    BackendClient::Connect(nullptr);
    SaveManager::onTablesLoaded = {};
    BackendClient::WaitForAnswers(false);
}

}  // namespace MyGame
