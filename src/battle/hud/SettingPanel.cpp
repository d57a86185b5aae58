/*
 * Runs the settings panel of a battle, its pause, and the two ways out. A pause holds the battle
 * in the name of the pause panel and releases it in the same name. Giving up trades that hold for
 * one in the name of this component and ends in Failure, at once or after a wait. For the way to
 * the lobby, ReadyLoadLoading sets up the loading panel at scale 0, and the routine behind
 * RetrunToLobby brings it to full size and starts the load.
 */
#include "battle/hud/SettingPanel.h"

#include "battle/GameManager.h"
#include "battle/field/EnemyOpen.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/UIManager.h"
#include "ui/UI_Loading.h"
#include "ui/settings/UI_IsOn.h"

namespace MyGame {

engine::Ref<SettingPanel> SettingPanel::me;

const engine::Class<SettingPanel> SettingPanel::listed =
    engine::Class<SettingPanel>("SettingPanel")
        .Static("me", &SettingPanel::me)
        .Field("pausePannle", &SettingPanel::pausePannle)
        .Field("loadingPannle", &SettingPanel::loadingPannle)
        .Operation("OpenPanel", &SettingPanel::OpenPanel)
        .Operation("ClosePanel", &SettingPanel::ClosePanel)
        .Operation("OpenPausePannel", &SettingPanel::OpenPausePannel)
        .Operation("ClosePausePannel", &SettingPanel::ClosePausePannel)
        .Operation("ToFailure", &SettingPanel::ToFailure);

void SettingPanel::OpenPanel()
{
    for (const engine::Ref<UI_IsOn>& setting : object->GetAllBelow<UI_IsOn>()) setting->ShowSaved();
    GameManager::gameManager->obj_guide_hand->SetFirst();  // it points at the field, not at this panel
    UIManager::uiManager->SetChildOpenPannel(*object);
}

void SettingPanel::ClosePanel() { UIManager::uiManager->SetChildClosePannel(*object); }

void SettingPanel::OpenPausePannel()
{
    pausePannle->SetActive(true);
    UIManager::uiManager->SetOpenPannel_LastSibling_ShowBlur(*pausePannle);
    GameManager::HoldBattle(*pausePannle);
}

void SettingPanel::ClosePausePannel()
{
    GameManager::ReleaseBattle(*pausePannle);
    UIManager::uiManager->SetClosePannel(*pausePannle);
    UIManager::uiManager->ClearBlur();
    pausePannle->SetActive(false);
}

void SettingPanel::CloseAll()
{
    // The release in ClosePausePannel belongs to a hold, so it runs only when the pause is really
    // open.
    if (pausePannle->IsActive()) ClosePausePannel();
    ClosePanel();
    // Without this, a wait begun in ToFailure would still end in Failure up to 6 seconds later.
    StopRoutine(co_failure);
}

// ==== giving up

void SettingPanel::ToFailure()
{
    ClosePausePannel();
    // ClosePausePannel has just released the pause's hold, so another is taken here.
    GameManager::HoldBattle(*this);
    // At 4 on the timer the routine waits first; at 10 or more the end comes at once.
    if (EnemyOpen::me->_nowtimer < 10)
        co_failure = StartRoutine(IdleFailureIE());
    else
        Failure();
    ClosePanel();
}

// A wave that has only just begun keeps the player for a while.
engine::Routine SettingPanel::IdleFailureIE()
{
    {
        // The inner block ends the spinner's life before Failure runs.
        const WaitSpinner spinner;
        co_await engine::Seconds(6);
    }
    Failure();
}

void SettingPanel::Failure() { GameManager::gameManager->VictorySet(); }

// ==== back to the lobby

void SettingPanel::ReadyLoadLoading()
{
    loadingPannle->object->SetActive(true);
    loadingPannle->object->SetLocalScale(engine::Vec3(0));
    loadingPannle->circle->amount = 0.1f;
    loadingPannle->tx_load->text = "11";
    loadingPannle->SetRandomTip();
}

void SettingPanel::RetrunToLobby()
{
    // The time scale is global, so the speed of the battle would otherwise last into the lobby.
    engine::SetTimeScale(1);
    // A second call replaces the first routine, so two loads don't run side by side.
    StopRoutine(co_toLobby);
    co_toLobby = StartRoutine(CallLoadingToLobby());
}

engine::Routine SettingPanel::CallLoadingToLobby()
{
    UIManager::uiManager->SetOpenPannel_LastSibling(*loadingPannle->object);
    loadingPannle->object->SetLocalScale(engine::Vec3(1));
    // The frame with the panel in it is finished first; only then does the load begin.
    co_await engine::EndOfFrame();
    loadingPannle->LoadLevel(UI_Loading::lobby, 0.1f);
}

}  // namespace MyGame
