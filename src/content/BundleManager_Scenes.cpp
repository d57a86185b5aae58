#include "account/player/SaveManager.h"
#include "content/BundleManager.h"
#include "engine/assets/Resources.h"
#include "engine/core/Log.h"

namespace MyGame {

bool BundleManager::b_loadoing = false;
std::shared_ptr<const engine::Scenes::Progress> BundleManager::operation;
BattleStatus (*BundleManager::battleStatus)() = [] { return BattleStatus::none; };
engine::Callback<> BundleManager::Action_ContentMissing;

// Names under which the scenes' own bundles are kept.
constexpr const char *lobbyScene = "abLobby", *battleScene = "battleScene";

void BundleManager::GoLobby() { StartRoutine(LoadToLobbyIE()); }

engine::Routine BundleManager::LoadToLobbyIE()
{
    constexpr const char* needed[] = {
        "lobby_lobby_ui", "lobby_lobby_audio", "com_audio",  "icon_icon_markcom",
        "com_language",   "battle_audio",      "battle_com",
    };
    for (const char* bundleName : needed) LoadAssetBundleIfNotExists(bundleName);
    if (!FindCached(lobbyScene)) {
        BreakAB_Path("scene_lobby", 0);
        dic_bundle.push_back({lobbyScene, LoadAssetBundleUnified("scene_lobby")});
    }

    b_loadoing = false;
    operation =
        b_lobbyAndDataNotUseBundle ? engine::Scenes::LoadInBackground(1) : engine::Scenes::LoadInBackground("Lobby");
    if (!operation) {
        StopSwitch(lobbyScene);
        co_return;
    }
    co_await engine::Until([] { return operation->b_done; });
    co_await engine::EndOfFrame();
    BreakAB();
    operation = nullptr;
}

void BundleManager::GoBattle(int _sceneID) { GoBattle("LvID" + std::to_string(_sceneID)); }

void BundleManager::GoBattle(const std::string& sceneName) { StartRoutine(LoadToBattleIE(sceneName)); }

engine::Routine BundleManager::LoadToBattleIE(std::string sceneName)
{
    co_await engine::EndOfFrame();
    for (const char* bundleName : {"battle_ui", "battle_ani", "battle_audio", "battle_com"})
        LoadAssetBundleIfNotExists(bundleName);
    if (!FindCached(battleScene))
        dic_bundle.push_back({battleScene, LoadAssetBundleUnified(engine::Resources::SceneBundle(sceneName))});
    const OpenBundle canvas = LoadAssetBundleUnified("battle_canvas");

    b_loadoing = false;
    operation = engine::Scenes::LoadInBackground(sceneName);
    if (!operation) {
        StopSwitch(battleScene);
        co_return;
    }
    co_await engine::Until([] { return operation->b_done; });

    if (battleStatus() == BattleStatus::none && canvas)
        if (const engine::Ref<engine::Object> battleUI = canvas->GetTemplate("battleui")) {
            const engine::Ref<engine::Object> panel = battleUI->Copy();
            co_await engine::Until([panel] { return panel->IsActive(); });
        }
    FirstInBattleBreakAB(5);
    operation = nullptr;
}

// The next attempt opens the scene's bundle again.
void BundleManager::StopSwitch(const char* sceneKey)
{
    Release(sceneKey);
    Action_ContentMissing();
}

void BundleManager::FirstInBattleBreakAB(float _delay)
{
    CancelDelay(co_breakBattleAB);
    co_breakBattleAB = Delay(_delay, [this] {
        if (battleStatus() == BattleStatus::running && SaveManager::me && SaveManager::me->inBattle) BreakAB();
    });
}

}  // namespace MyGame
