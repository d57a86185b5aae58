#include "battle/hud/SettingPanel.h"

#include "battle/GameManager.h"
#include "battle/field/EnemyOpen.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/LG.h"
#include "ui/UIManager.h"
#include "ui/UI_Loading.h"
#include "ui/popups/UI_PopCom.h"

namespace MyGame {

engine::Ref<SettingPanel> SettingPanel::me;

const engine::Class<SettingPanel> SettingPanel::listed =
    engine::Class<SettingPanel>("SettingPanel")
        .Static("me", &SettingPanel::me)
        .Field("pausePannle", &SettingPanel::pausePannle)
        .Operation("OpenPausePannel", &SettingPanel::OpenPausePannel)
        .Operation("ClosePausePannel", &SettingPanel::ClosePausePannel)
        .Operation("BtnGiveUp", &SettingPanel::BtnGiveUp);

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

void SettingPanel::BtnGiveUp()
{
    UI_PopCom::me->CallPopCom(LG::St("L_ui_giveUpText"), LG::St("L_ui_giveUp"), LG::St("L_ui_giveUp"));
    UI_PopCom::me->OnOK(*this, [this] { ToFailure(); });
}

void SettingPanel::ToFailure()
{
    ClosePausePannel();
    GameManager::HoldBattle(*this);
    StartRoutine(FailureIE());
}

// A wave that has only just begun keeps the player for a while.
engine::Routine SettingPanel::FailureIE()
{
    if (EnemyOpen::me->_nowtimer < 10) {
        UIManager::openWait = true;
        co_await engine::Seconds(6);
        UIManager::openWait = false;
    }
    GameManager::gameManager->VictorySet();
}

// ==== back to the lobby

void SettingPanel::RetrunToLobby()
{
    engine::SetTimeScale(1);
    UIManager::uiManager->SetOpenPannel_LastSibling(*UI_Loading::me->object);
    UI_Loading::me->LoadLevel(UI_Loading::lobby);
}

}  // namespace MyGame
