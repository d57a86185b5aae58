/*
 * Starts the game and takes it down again. The constructor sets the world and the folders, reads
 * the content, connects a local backend and loads the login scene last, when all that is in place.
 * The destructor undoes the connection, which is shared with the rest of the program and would
 * outlive the Game.
 */
#include "account/Game.h"

#include <random>

#include "backend/LocalBackend.h"
#include "content/Settings.h"
#include "engine/assets/Resources.h"
#include "engine/core/Log.h"
#include "engine/core/Scenes.h"
#include "engine/core/World.h"
#include "engine/net/BackendClient.h"
#include "engine/services/Device.h"
#include "engine/store/Files.h"
#include "engine/store/SaveFile.h"
#include "ui/UI_Loading.h"

namespace MyGame {

using namespace engine;

Game::Game(const Settings& settings)
{
    World::Reset(settings.seed ? *settings.seed : std::random_device()());

    Files::Folders folders = Files::Where();
    if (!settings.data.empty()) folders.data = settings.data;
    if (!settings.cache.empty()) folders.cache = settings.cache;
    folders.packaged = folders.resources = settings.content;
    Files::SetFolders(folders);
    Resources::SetFolders({settings.content});
    Resources::SetScenes({"login", "Lobby"});

    const auto serverData = Resources::Get<TextAsset>("server");
    if (!serverData) throw Error("the game's content is missing in " + settings.content);
    // Written in full because Settings alone means Game's own type here.
    Device::Application() = {MyGame::Settings::Text("name"), MyGame::Settings::Text("version"),
                             MyGame::Settings::Text("packageId")};
    if (!settings.language.empty()) SaveFile::Save("Language_MyGame", settings.language);

    backend = std::make_unique<Backend::LocalBackend>(
        Backend::LocalBackend::Settings{folders.data + "/backend", serverData->text, settings.seed});
    BackendClient::Connect(backend.get());
    BackendClient::WaitForAnswers(settings.seed.has_value());
    Scenes::Load(UI_Loading::login);
}

Game::~Game()
{
    // Goes first, while the backend is still connected; the pointer must then be cleared before
    // the member backend is destroyed.
    World::Quit();
    BackendClient::Connect(nullptr);
    BackendClient::WaitForAnswers(false);
}

}  // namespace MyGame
