/*
 * Covers the change from one scene to another and shows its progress. LoadLevel resets the display
 * and starts LoadAsync, which waits for the player's data, hands over to BundleManager and then
 * follows the operation that this publishes. OnFrame feeds timr, from which the progress shown is
 * partly made up. The login takes a shorter way and needs no bundle.
 */
#include "ui/UI_Loading.h"

#include <algorithm>

#include "account/login/LoginCheck.h"
#include "account/login/UI_BackendGoogleLogin.h"
#include "account/session/BackendManager.h"
#include "content/BundleManager.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/UIManager.h"
#include "ui/popups/GoldActionManager.h"

namespace MyGame {

using namespace engine;

Ref<UI_Loading> UI_Loading::me;

const Class<UI_Loading> UI_Loading::listed = Class<UI_Loading>("UI_Loading")
                                                 .Static("me", &UI_Loading::me)
                                                 .Field("circle", &UI_Loading::circle)
                                                 .Field("tx_load", &UI_Loading::tx_load)
                                                 .Optional("idleTip", &UI_Loading::idleTip)
                                                 .Optional("tx_des", &UI_Loading::tx_des);

void UI_Loading::OnCreated() { me = *this; }

void UI_Loading::LoadLevel(int _sceneID, float _delay)
{
    if (idleTip) idleTip->SetLocalScale(Vec3(UIManager::b_saveFlipIsPortrait ? 2.7f : 1));
    SetRandomTip();
    GoldActionManager::Action_EndFlights();  // they would lie above the loading screen
    callTime = true;
    Show(0);
    // A routine still running from an earlier call would go on to load its own scene as well.
    StopRoutine(co_load);
    co_load = StartRoutine(LoadAsync(_sceneID, _delay));
}

void UI_Loading::SetRandomTip()
{
    if (tx_des) tx_des->text.clear();
}

void UI_Loading::OnFrame()
{
    if (callTime) timr += FrameTime();
}

// A lost backend has nothing more to send, and the way back to the login must stay open.
static bool HasPlayerData() { return !BackendManager::me || BackendManager::me->loadingServerOver; }

Routine UI_Loading::LoadAsync(int _sceneID, float _delay)
{
    co_await Seconds(_delay);
    while (!HasPlayerData()) {
        // No real progress is known here, so time stands in for it: 1.5 seconds show 0.6, and from
        // 2.4 seconds on it rests at 0.96. If the data is there already, the loop is skipped and
        // _loadPerSave keeps its value.
        _loadPerSave = std::min(timr * 0.4f, 0.96f);
        Show(_loadPerSave);
        co_await NextFrame();
    }
    co_await EndOfFrame();
    BundleManager::me->BreakABALL();
    co_await EndOfFrame();

    if (_sceneID == login) {
        const Ref<UI_BackendGoogleLogin> google = UI_BackendGoogleLogin::me;
        // The code is cleared so that the login scene does not find the old one.
        if (BundleManager::me->b_isGooglePlatform && google && !google->serverAuthCode.empty()) {
            google->serverAuthCode.clear();
            LoginCheck::ForgetOtherProviders();
        }
        Scenes::Load(login);
        co_return;
    }
    // Must be set before GoLobby or GoBattle, as the wait below takes the cleared flag together
    // with an operation as the sign that loading has begun.
    BundleManager::b_loadoing = true;
    if (_sceneID == lobby)
        BundleManager::me->GoLobby();
    else
        BundleManager::me->GoBattle(_sceneID);
    co_await Until([] { return !BundleManager::b_loadoing && BundleManager::operation; });

    // The panel goes with its scene when the next one is there.
    const std::shared_ptr<const Scenes::Progress> next = BundleManager::operation;
    while (!next->b_done) {
        // Three parts are added: with timr 1, _loadPerSave 0.4 and progress 0.18 the circle stands
        // near 0.8. The sum can pass 1, which Show caps.
        Show(timr * 0.2f + _loadPerSave + std::min(next->progress / 0.9f, 1.f));
        co_await NextFrame();
    }
    callTime = false;
    object->SetActive(false);
}

void UI_Loading::Show(float share)
{
    share = std::min(share, 1.f);
    circle->amount = share;
    // The cast cuts off the fraction, so 0.456 reads 45%.
    tx_load->text = std::to_string(int(share * 100)) + "%";
}

}  // namespace MyGame
