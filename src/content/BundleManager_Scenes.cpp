/*
 * Switches to the lobby or to a battle, each in a routine of its own. Both cache the bundles they
 * need, clear b_loadoing, publish the background load in `operation` and wait for it; afterwards
 * they see to the closing of bundles and empty `operation`. A scene's own bundle is kept under a
 * fixed key instead of its file name, which lets StopSwitch drop it when the load cannot begin.
 */
#include "account/player/SaveManager.h"
#include "content/BundleManager.h"
#include "engine/assets/Resources.h"
#include "engine/storage/FileTroubles.h"

namespace MyGame {

bool BundleManager::b_loadoing = false;
std::shared_ptr<const engine::Scenes::Progress> BundleManager::operation;
BattleStatus (*BundleManager::battleStatus)() = [] { return BattleStatus::none; };

// Names under which the scenes' own bundles are kept.
constexpr const char *lobbyScene = "abLobby", *battleScene = "battleScene";

void BundleManager::GoLobby() { StartRoutine(LoadToLobbyIE()); }

engine::Routine BundleManager::LoadToLobbyIE()
{
    constexpr const char* lobby[] = {
        "com_ui",    "lobby_lobby_other", "lobby_lobby_notbreak", "lobby_lobby_ui", "lobby_lobby_audio",
        "com_audio", "icon_icon_markcom", "com_effect",           "com_language",
    };
    for (const char* bundleName : lobby) LoadAssetBundleIfNotExists(bundleName);
    LoadBattleBundles();
    if (!FindCached(lobbyScene)) {
        // The file may be open under its plain name already; that one is closed before the same
        // file is opened under the scene's key.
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
    // The condition reads the static pointer at each check, so `operation` must stay set until the
    // load is done.
    co_await engine::Until([] { return operation->b_done; });
    co_await engine::EndOfFrame();
    BreakAB();
    operation = nullptr;
}

// Level 12 becomes the scene "LvID12".
void BundleManager::GoBattle(int _sceneID) { GoBattle("LvID" + std::to_string(_sceneID)); }

void BundleManager::GoBattle(const std::string& sceneName) { StartRoutine(LoadToBattleIE(sceneName)); }

// The name is taken by value because the routine goes on after its caller has returned; a
// reference could dangle after the first wait.
engine::Routine BundleManager::LoadToBattleIE(std::string sceneName)
{
    co_await engine::EndOfFrame();
    LoadBattleBundles();
    if (!FindCached(battleScene))
        dic_bundle.push_back({battleScene, LoadAssetBundleUnified(engine::Resources::SceneBundle(sceneName))});
    // This one is not entered in dic_bundle, so the closing passes do not reach it while the
    // routine still needs it for the panel.
    const OpenBundle canvas = LoadAssetBundleUnified("battle_canvas");

    b_loadoing = false;
    operation = engine::Scenes::LoadInBackground(sceneName);
    if (!operation) {
        StopSwitch(battleScene);
        co_return;
    }
    co_await engine::Until([] { return operation->b_done; });

    // The panel is copied in only while the battle field reports none. The wait lets the copy
    // become active before its bundle is closed.
    if (battleStatus() == BattleStatus::none && canvas)
        if (const engine::Ref<engine::Object> battleUI = canvas->GetTemplate("battleui")) {
            const engine::Ref<engine::Object> panel = battleUI->Copy();
            co_await engine::Until([panel] { return panel->IsActive(); });
        }
    if (canvas) canvas->Close();
    FirstInBattleBreakAB(5);
    operation = nullptr;
}

void BundleManager::LoadBattleBundles()
{
    LoadAssetBundleIfNotExists("battle_ui");
    Load_Batlle_Ani_AB();
    LoadAssetBundleIfNotExists("battle_audio");
    LoadAssetBundleIfNotExists("battle_com");
}

// The next attempt opens the scene's bundle again.
void BundleManager::StopSwitch(const char* sceneKey)
{
    Forget(sceneKey);
    engine::FileTroubles::Note({engine::FileTrouble::contentDamaged});
}

void BundleManager::FirstInBattleBreakAB(float _delay)
{
    // A newer switch replaces the timer of an earlier one. The conditions are tested when the
    // delay ends, not now, so a player who has left the battle by then does not set off the pass.
    CancelDelay(co_breakBattleAB);
    co_breakBattleAB = Delay(_delay, [this] {
        if (battleStatus() == BattleStatus::running && SaveManager::me && SaveManager::me->inBattle) BreakAB();
    });
}

}  // namespace MyGame
