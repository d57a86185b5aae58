/*
 * Starts a battle once its ticket is used, and switches cameras, canvases, sound and time scale
 * whenever the player goes between battle and lobby. A new battle passes through the same switch
 * as the return to one that runs on. The static b_inBattle says which view is shown, b_battleBegun
 * whether a battle exists; together with GameManager::_victoryID they answer the three B_
 * questions. Clearing the field is a routine spread over several steps, and b_clearEnmyDoing stays
 * true until it has finished.
 */
#include "battle/IdleModeManager.h"

#include "account/player/ItemManager.h"
#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "battle/LevelData.h"
#include "battle/field/EnemyOpen.h"
#include "battle/field/SupplyHome.h"
#include "battle/hud/UI_WaveTips.h"
#include "battle/picks/cSelectRandomUp.h"
#include "battle/picks/kCreatRandomRoleManager.h"
#include "content/BundleManager.h"
#include "economy/tasks/UI_Task.h"
#include "engine/audio/Mixer.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/drawing/Camera.h"
#include "engine/ui/Canvas.h"
#include "ui/AudioControl.h"
#include "ui/UIManager.h"
#include "ui/UI_Loading.h"
#include "ui/lobby/LobbyManager.h"
#include "ui/lobby/UI_GoBattle.h"
#include "ui/lobby/UI_GoldExpPannel.h"
#include "ui/popups/GoldActionManager.h"
#include "ui/popups/UI_TipBillboard.h"
#include "units/enemies/EnemyAI.h"

namespace MyGame {

using engine::Ref;

Ref<IdleModeManager> IdleModeManager::me;
bool IdleModeManager::b_inBattle = false;
bool IdleModeManager::b_clearEnmyDoing = false;

// The login whose new player was sent into the first battle.
static Ref<SaveManager> firstBattleOf;

// OnStarted calls BtnGoBattle by its name as a string, so a renamed operation has to be changed
// there as well.
const engine::Class<IdleModeManager> IdleModeManager::listed =
    engine::Class<IdleModeManager>("IdleModeManager")
        .Static("me", &IdleModeManager::me)
        .Static("b_inBattle", &IdleModeManager::b_inBattle)
        .Static("b_clearEnmyDoing", &IdleModeManager::b_clearEnmyDoing)
        .Static("firstBattleOf", &firstBattleOf)
        .Field("levelPlane", &IdleModeManager::levelPlane)
        .Optional("inBattleGoShows", &IdleModeManager::inBattleGoShows)
        .Optional("inBattleHideShows", &IdleModeManager::inBattleHideShows)
        .Operation("BtnGoBattle", &IdleModeManager::BtnGoBattle)
        .Operation("BtnReturnToLobby", &IdleModeManager::BtnReturnToLobby)
        .Operation("BtnReturnToBattle", &IdleModeManager::BtnReturnToBattle);

void IdleModeManager::OnCreated()
{
    // The statics outlive the component, so each new one takes over me and starts the two flags
    // afresh. firstBattleOf is left alone, since OnStarted needs it to know the login again.
    me = *this;
    b_inBattle = false;
    b_clearEnmyDoing = false;
}

void IdleModeManager::OnStarted()
{
    // The lobby already needs the data of the chosen layer, so they are set here and not only when
    // a battle starts.
    SaveManager::me->lastSelectLevelMode = LevelMode::XunHuan;
    LevelData::me->SetDataToSaveManager(LevelMode::XunHuan);

    // Whoever has never held a wave goes straight into the first battle, but is left alone after it.
    if (!SaveManager::me->dic_levelOpen.empty() || firstBattleOf == SaveManager::me) return;
    // Noted before the delay. If the lobby is loaded again under the same SaveManager, the test
    // above ends there, even when no wave was held.
    firstBattleOf = SaveManager::me;
    const Ref<UI_Loading> cover = LobbyManager::me->ui_loading;  // the lobby would only flash up
    cover->object->SetActive(true);
    cover->Show(1);
    Delay(0.5f, "BtnGoBattle");
    // The cover is captured as a copy, because the local reference is gone when the delay ends.
    Delay(0.5f, [cover] { cover->object->SetActive(false); });
}

// A _victoryID of 0 means that the battle is still open, above 0 that it is decided. All three
// questions answer false while there is no manager, so callers need not test me.
bool IdleModeManager::B_BattleRuns() { return me && me->b_battleBegun && GameManager::_victoryID == 0; }
bool IdleModeManager::B_ResultWaits() { return me && me->b_battleBegun && GameManager::_victoryID > 0; }
bool IdleModeManager::B_BattleBehindLobby() { return me && me->b_battleBegun && !b_inBattle; }

void IdleModeManager::LeaveResult()
{
    UI_GoBattle::me->ForgetResult();
    b_inBattle = false;
    // With this false none of the three questions above can be true, so the old result no longer
    // counts as waiting.
    b_battleBegun = false;
    // The player may have looked at another stage meanwhile. The next lobby goes on from that of the battle.
    SaveManager::me->_xunhuanSelectBattleLine = LevelData::XunHuanDataLine(SaveManager::me->_getLevelID);
}

void IdleModeManager::BtnGoBattle()
{
    // The ticket is used up by this very test. When it is refused nothing has been touched yet,
    // and a battle behind the lobby stays as it was.
    if (!SaveManager::me->CheckTicketAndUse(LevelMode::XunHuan)) return;

    GameManager::gameManager->DropLastBattle();
    // The player may have chosen another layer since the lobby began.
    if (LevelData::XunHuanDataLine(SaveManager::me->_getLevelID) != LevelData::ChosenLayer())
        LevelData::me->SetDataToSaveManager(LevelMode::XunHuan);

    // From here on a _victoryID above 0 counts as a waiting result. ShowBattleUIAndReturnBattle
    // would then open the victory panel and return early, so the last battle has to be dropped
    // before this line.
    b_battleBegun = true;
    NormalModeGoBattle();
    EnemyOpen::me->InitMe();
    EnemyOpen::me->BtnToNextWave();
    GameManager::gameManager->Init();
}

void IdleModeManager::NormalModeGoBattle()
{
    for (const ObjectRef& shown : inBattleGoShows) shown->SetActive(true);
    // GameManager::WorldToUIPosition works through mainCamera, so it must be the camera of the
    // field before anything is placed over a role.
    GameManager::gameManager->mainCamera = GameManager::gameManager->battle_Go_Camera;
    ShowBattleUIAndReturnBattle();
}

// ==== the two views

void IdleModeManager::ShowBattle(bool b_show)
{
    UIManager& ui = *UIManager::uiManager;
    ui.ForgetWaitingPanels();
    const Ref<engine::Canvas> banners = UI_TipBillboard::me->Get<engine::Canvas>();
    // Lobby and battle canvases get opposite values, so one call in either direction sets the
    // whole view.
    for (const Ref<engine::Canvas>& canvas : {ui.bgCanvas, ui.staticCanvas, banners}) canvas->SetEnabled(!b_show);
    GoldActionManager::Action_EndFlights();
    // Only switched off here. The way back to the lobby doesn't switch it on again.
    if (b_show) ui.falseCanvas->SetEnabled(false);

    const GameManager& field = *GameManager::gameManager;
    field.battle_Go_Camera->object->SetActive(b_show);  // with the light of the field
    for (const Ref<engine::Canvas>& canvas : field.mainCanvas) canvas->SetEnabled(b_show);
    // These follow the view each time. inBattleGoShows is not touched here: NormalModeGoBattle
    // switches those on, and they stay on behind the lobby.
    for (const ObjectRef& lobby : inBattleHideShows) lobby->SetActive(!b_show);
}

void IdleModeManager::ShowBattleUIAndReturnBattle()
{
    ShowBattle(true);
    BattleAudio_OFF(false);
    ItemManager::me->goldExpCom->HideAll();
    b_inBattle = true;
    AudioControl::me->ChangeView();
    // A decided battle only shows its result again; b_startBattle, the speed and the pick panel
    // are left as they are.
    if (B_ResultWaits()) return UIManager::uiManager->SetChildOpenPannel(*GameManager::gameManager->victoryPanel);

    GameManager::b_startBattle = true;
    // HideBattleUIAndReturnLobby leaves the time scale at 1, so the battle's own speed has to be
    // set again on each return.
    GameManager::gameManager->RefreshGameSpeed();
    kCreatRandomRoleManager::me->cSelectRandomUp->FollowTeam();
}

void IdleModeManager::HideBattleUIAndReturnLobby()
{
    // Must come before the view is hidden. Closing the upgrade panel enables two battle canvases
    // while b_inBattle is true, and after ShowBattle(false) they would stay on over the lobby.
    GameManager::gameManager->ClosePanelsOfPlayer();
    ShowBattle(false);
    UIManager::uiManager->ShowMainPannel();
    BattleAudio_OFF(true);
    // The time scale holds for the whole scene, so without this a faster battle would also hurry
    // the lobby.
    engine::SetTimeScale(1);
    b_inBattle = false;
    AudioControl::me->ChangeView();
    UI_GoBattle::me->Refresh();

    if (SaveManager::b_upCoinDoing) StartRoutine(IdelCoinUpDoingIE());
    ItemManager::me->goldExpCom->Show_Gold_Diamond(false);
    UI_Task::me->CheckTaskUpDoing();
    UI_TipBillboard::Ac_CallTipInUpBillboard();
    LobbyManager::me->ShowLordLevelUp();
}

engine::Routine IdleModeManager::IdelCoinUpDoingIE()
{
    // Lives as a local of the routine and goes when the routine ends, so it lasts exactly as long
    // as the wait.
    const WaitSpinner spinner;
    co_await engine::Until([] { return !SaveManager::b_upCoinDoing; });
}

void IdleModeManager::BattleAudio_OFF(bool b_Off)
{
    // Only the volume changes, -80 for muted and 0 for normal, so the battle's sounds run on and
    // need no restart. Without a mixer nothing happens.
    if (const engine::AssetRef<engine::Mixer> mixer = BundleManager::me->LoadAudioMixer())
        mixer->SetVolume("BattleVolume", b_Off ? -80.f : 0.f);
}

// ==== clearing the field

void IdleModeManager::ResetTanksAndClearEnemys()
{
    // A clearing that is still under way is stopped, so two never work on the same lists. The flag
    // is set at once, and the new routine takes over the duty of clearing it.
    StopRoutine(co_clear);
    b_clearEnmyDoing = true;
    co_clear = StartRoutine(ResetTanksAndClearEnemysIE());
}

engine::Routine IdleModeManager::ResetTanksAndClearEnemysIE()
{
    GameManager& field = *GameManager::gameManager;
    EnemyOpen::me->StopIEnumerator();
    // A copy, because allEnemys may change while enemies are removed and during the waits between
    // them.
    const std::vector<Ref<EnemyAI>> enemies = field.allEnemys;
    for (const Ref<EnemyAI>& enemy : enemies) {
        // Tested in its turn and not beforehand, since an enemy may have gone during the steps
        // already waited.
        if (!enemy || !enemy->object->IsActive()) continue;  // most have fallen and are back in the pool
        enemy->ClearAndRemoveMe();
        co_await engine::NextStep();
    }

    field.uI_WaveTip->ExitBossSlider();
    SupplyHome::me->CreatHpSlider();
    field.AllTankDown();
    // Also drops the entries that the loop passed over.
    field.allEnemys.clear();
    field.ResetSkillButtonsCoolTime();
    EnemyOpen::_enemyLife = 0;
    SaveManager::me->Clear_ChKey_BattleLevel();  // before the level box reads them
    kCreatRandomRoleManager::AC_InitSet();

    co_await engine::NextFrame();  // until then a role still fights
    field.ClearGround();
    // Falls only after the ground is cleared, so whoever waits for it finds the field empty.
    b_clearEnmyDoing = false;
    engine::Log("重置并清理完毕`````````````");  // reset and cleared
}

}  // namespace MyGame
