/*
 * Sets up everything a run needs and takes it down again. The order in the constructor matters:
 * the folders and the lock on the player's folder come first, then the log, the content and the
 * backend, and the login scene last. Without a save file there is no backend, and the notice of
 * troubles then leads to the end of the run.
 */
#include "app/Game.h"

#include <random>

#include "account/player/SaveManager.h"
#include "app/LogFile.h"
#include "app/UI_Trouble.h"
#include "backend/LocalBackend.h"
#include "content/Settings.h"
#include "engine/assets/Manifest.h"
#include "engine/assets/Resources.h"
#include "engine/core/Log.h"
#include "engine/core/Scenes.h"
#include "engine/core/World.h"
#include "engine/net/BackendClient.h"
#include "engine/services/Device.h"
#include "engine/storage/FileTroubles.h"
#include "engine/storage/Files.h"
#include "engine/storage/FolderLock.h"
#include "engine/storage/SaveFile.h"
#include "ui/UI_Loading.h"

namespace MyGame {

using namespace engine;

// Others are missed by whoever asks for them; without these a scene would be built in part.
static bool HasBundlesOfScenes()
{
    const auto manifest = Resources::Get<Manifest>("Android/BundleManifest");
    if (!manifest) return false;
    for (const char* scene : {"scene_login", "scene_lobby"})
        for (const std::string& bundle : manifest->DependenciesOf(scene))
            if (!Files::Exists(Files::Where().packaged + "/" + bundle)) return false;
    return true;
}

Game::Game(const Setup& setup)
{
    World::Reset(setup.seed ? *setup.seed : std::random_device()());
    FileTroubles::Clear();

    Files::Folders folders = Files::Where();
    if (!setup.data.empty()) folders.data = setup.data;
    if (!setup.cache.empty()) folders.cache = setup.cache;
    folders.packaged = folders.resources = setup.content;
    playerFolder = std::make_unique<FolderLock>(folders.data);
    // Whoever cannot get the lock only reads, and gets no log file either, so a second run does
    // not move the log of the first.
    folders.b_readOnly = !playerFolder->IsHeld();
    Files::SetFolders(folders);
    if (setup.b_keepLog) KeepLog(folders.b_readOnly ? "" : folders.data);
    Resources::SetFolders({setup.content});
    Resources::SetScenes({"login", "Lobby"});

    const auto serverData = Resources::Get<TextAsset>("server");
    const Ref<Object> troubleNotice = Resources::GetTemplate("common/trouble");
    // Without the notice nothing could be told on screen. ~Game does not run after this throw, but
    // the members made so far are still destroyed, the lock among them.
    if (!serverData || !troubleNotice) throw Error("the game's content is missing in " + setup.content);
    Device::Application() = {Settings::Text("name"), Settings::Text("version"), Settings::Text("packageId")};
    if (!setup.language.empty()) SaveFile::Save("Language_MyGame", setup.language);

    // The save file knows who the guest is: without it a login might make a new account.
    if (SaveFile::IsOnDisk()) {
        backend = std::make_unique<Backend::LocalBackend>(Backend::LocalBackend::Settings{
            folders.data + "/backend", serverData->text, setup.seed, Device::Info().region});
        // The function holds this, so ~Game has to clear it.
        SaveManager::onTablesLoaded = [this](const GameTables& tables) {
            backend->UseTables(Backend::WithPanelTables(tables));
        };
    }
    BackendClient::Connect(backend.get());
    BackendClient::WaitForAnswers(setup.seed.has_value());

    // The copy is made before the login loads, so that trouble from loading can be shown.
    troubleNotice->Copy().Get<UI_Trouble>()->b_cannotStart = !backend;
    Guarded("loading the login", [] {
        if (!Scenes::Load(UI_Loading::login) || !HasBundlesOfScenes())
            FileTroubles::Note({FileTrouble::contentDamaged});
    });
}

Game::~Game()
{
    // The world ends while the backend is still connected, so that its last calls can be taken.
    // The backend is disconnected before the members go: it is destroyed first, and playerFolder,
    // declared before it, lasts until after that.
    World::Quit();
    BackendClient::HandOver();
    BackendClient::Connect(nullptr);
    SaveManager::onTablesLoaded = {};
    BackendClient::WaitForAnswers(false);
}

bool Game::IsOver() { return UI_Trouble::me && UI_Trouble::me->b_quit; }

}  // namespace MyGame
