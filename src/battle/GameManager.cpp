/*
 * Runs a battle from its set-up to its result and keeps what the whole battle shares in static
 * members. OnCreated binds to the events of the session and calls Init; from then on OnFrame works
 * while both b_init and IdleModeManager::b_inBattle hold. The pause is a list of holders, and the
 * game goes on when the list is empty. VictorySet ends a battle once, saves it and shows the
 * result, while DropLastBattle clears away one that is to be replaced. Summoned enemies and the
 * bonuses that count for every role are handled here too.
 */
#include "battle/GameManager.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "battle/IdleModeManager.h"
#include "battle/LevelData.h"
#include "battle/effects/EffectSetRangeDamage.h"
#include "battle/effects/RobotAI.h"
#include "battle/field/EnemyOpen.h"
#include "battle/field/Home.h"
#include "battle/field/MapCube.h"
#include "battle/field/MapCubeParent.h"
#include "battle/field/SupplyHome.h"
#include "battle/guides/FirstStageGuide.h"
#include "battle/guides/UI_BossItemShow.h"
#include "battle/hud/Dashboard.h"
#include "battle/hud/SettingPanel.h"
#include "battle/hud/UI_TankAttShow.h"
#include "battle/hud/UI_Victory.h"
#include "battle/hud/UI_Warning.h"
#include "battle/hud/UI_WaveTips.h"
#include "battle/hud/UI_XunHuanShowOver.h"
#include "battle/picks/SkillButton.h"
#include "battle/picks/kCreatRandomRoleManager.h"
#include "content/BattlePool.h"
#include "content/BundleManager.h"
#include "economy/services/AppAnalyticsExamples.h"
#include "engine/animation/Tween.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/drawing/Camera.h"
#include "engine/services/Device.h"
#include "engine/text/Numbers.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "progression/book/UI_HandBook.h"
#include "ui/AudioControl.h"
#include "ui/UIManager.h"
#include "ui/lobby/LobbyManager.h"
#include "ui/lobby/UI_GoBattle.h"
#include "units/enemies/EnemyAI.h"
#include "units/roles/AttributeId.h"
#include "units/roles/TankAI.h"

namespace MyGame {

using engine::Ref;

Ref<GameManager> GameManager::gameManager;
bool GameManager::b_init = false;
bool GameManager::b_startBattle = false;
int GameManager::_victoryID = 0;
float GameManager::_saveTimeScale = orginTimeScale;
std::vector<Ref<engine::Thing>> GameManager::holders;
std::vector<Ref<TankAI>> GameManager::list_inBattleTanks;
std::map<int, int> GameManager::dic_enmInsID_routeID;
std::map<std::string, float> GameManager::dic_foreverAtt_Float;
int GameManager::_techATK = 0;
float GameManager::_techRange = 0;
float GameManager::_techRate = 0;
float GameManager::_techCrit = 0;
bool GameManager::b_allHuojianDanmuUp = false;
DragPhase GameManager::_receviedStarDrag = DragPhase::none;
bool GameManager::b_guideHandDoing = false;

// Each quoted name is tied to its member by hand, so the compiler does not notice a misspelt or
// outdated one.
const engine::Class<GameManager> GameManager::listed =
    engine::Class<GameManager>("GameManager")
        .Static("gameManager", &GameManager::gameManager)
        .Static("b_init", &GameManager::b_init)
        .Static("b_startBattle", &GameManager::b_startBattle)
        .Static("_victoryID", &GameManager::_victoryID)
        .Static("_saveTimeScale", &GameManager::_saveTimeScale)
        .Static("holders", &GameManager::holders)
        .Static("list_inBattleTanks", &GameManager::list_inBattleTanks)
        .Static("dic_enmInsID_routeID", &GameManager::dic_enmInsID_routeID)
        .Static("dic_foreverAtt_Float", &GameManager::dic_foreverAtt_Float)
        .Static("_techATK", &GameManager::_techATK)
        .Static("_techRange", &GameManager::_techRange)
        .Static("_techRate", &GameManager::_techRate)
        .Static("_techCrit", &GameManager::_techCrit)
        .Static("b_allHuojianDanmuUp", &GameManager::b_allHuojianDanmuUp)
        .Static("_receviedStarDrag", &GameManager::_receviedStarDrag)
        .Static("b_guideHandDoing", &GameManager::b_guideHandDoing)
        .Optional("mapCubeList", &GameManager::mapCubeList)
        .Optional("allEnemys", &GameManager::allEnemys)
        .Optional("touchMapCube", &GameManager::touchMapCube)

        .Field("battle_Go_Camera", &GameManager::battle_Go_Camera)
        .Field("mainCanvas", &GameManager::mainCanvas)
        .Field("canvasTs_Hp", &GameManager::canvasTs_Hp)
        .Field("bloodBox", &GameManager::bloodBox)
        .Field("bloodBoxEnemy", &GameManager::bloodBoxEnemy)
        .Field("box_tankLevelMark", &GameManager::box_tankLevelMark)
        .Field("dragHeadBox", &GameManager::dragHeadBox)
        .Field("drageHeadIcon", &GameManager::drageHeadIcon)
        .Field("im_dragLight", &GameManager::im_dragLight)
        .Field("im_dragHead", &GameManager::im_dragHead)
        .Field("rangeMesh", &GameManager::rangeMesh)
        .Field("btn_goNextXHBattle", &GameManager::btn_goNextXHBattle)
        .Field("victoryPanel", &GameManager::victoryPanel)
        .Field("upgradeTankPanel", &GameManager::upgradeTankPanel)
        .Field("uI_TankAttShow", &GameManager::uI_TankAttShow)
        .Field("uI_WaveTip", &GameManager::uI_WaveTip)
        .Field("skillButtons", &GameManager::skillButtons)
        .Field("uI_XunHuanShowOver", &GameManager::uI_XunHuanShowOver)
        .Field("ef_waveEffect_start", &GameManager::ef_waveEffect_start)
        .Field("ef_waveEffect_end", &GameManager::ef_waveEffect_end)

        .Field("tankHeadButton", &GameManager::tankHeadButton)
        .Field("dragCach", &GameManager::dragCach)
        .Field("lineImagePrefab", &GameManager::lineImagePrefab)
        .Field("ts_myStarMark", &GameManager::ts_myStarMark)
        .Field("ts_myLevelMark", &GameManager::ts_myLevelMark)
        .Field("ts_canMergeMark", &GameManager::ts_canMergeMark)
        .Field("hpSlider", &GameManager::hpSlider)
        .Field("hpSlider_My", &GameManager::hpSlider_My)
        .Field("hpSliderEnemySkill", &GameManager::hpSliderEnemySkill)
        .Field("relifeSlider", &GameManager::relifeSlider)
        .Field("smear", &GameManager::smear)
        .Field("ts_gamePoint", &GameManager::ts_gamePoint)
        .Field("ts_flyingGold", &GameManager::ts_flyingGold)
        .Field("statDataCach", &GameManager::statDataCach)

        .Field("t_warning", &GameManager::t_warning)
        .Field("im_warning_Boss", &GameManager::im_warning_Boss)
        .Field("im_warning_GoldBox", &GameManager::im_warning_GoldBox)
        .Field("point_gamePoint", &GameManager::point_gamePoint)
        .Field("point_GoldEndPoint", &GameManager::point_GoldEndPoint)
        .Field("obj_guide_hand", &GameManager::obj_guide_hand)
        .Field("im_guideHand", &GameManager::im_guideHand)
        .Field("obj_guide_handClick", &GameManager::obj_guide_handClick)
        .Field("nowLight", &GameManager::nowLight)

        .Operation("UpGameSpeed", &GameManager::UpGameSpeed)
        .Operation("RebackGameSpeed", &GameManager::RebackGameSpeed)
        .Operation("GMSetGameSpeed", &GameManager::GMSetGameSpeed)
        .Operation("BtnCancelPause", &GameManager::BtnCancelPause)
        .Operation("BtnChangeRandomRole", &GameManager::BtnChangeRandomRole)
        .Operation("BtnCallStatDataPannel", &GameManager::BtnCallStatDataPannel);

void GameManager::OnCreated()
{
    // Set before all else, because the handlers and the set-up below may reach the battle through
    // this static reference.
    gameManager = *this;
    SaveManager::Action_AdResultAnswered.Bind(*this, [this] { victoryPanel->Get<UI_Victory>()->LockLookADBtn(true); });
    // Talents may change while roles stand on the field: the roles take over the new values first,
    // then the base.
    BackendManager::Reset_InBattleTalentAtt.Bind(*this, [this] {
        AllTankAttReset();
        SupplyHome::me->GrowMeanwhile();
    });
    BackendManager::Reset_HandBookAwakeAtt.Bind(*this, [this] { ResetForeverAtt(false); });
    BackendManager::Action_SessionEnds.Bind(*this, [] {
        // Without a running battle there is nothing to save, and a finished one has already been
        // saved by VictorySet.
        if (!IdleModeManager::B_BattleRuns()) return;
        SaveManager::me->SaveBrokenOffLevel(EnemyOpen::me->_waveOver);
        // The lobby is told only about a battle that was left halfway: at least one wave over, and
        // at least one still to come.
        if (EnemyOpen::me->_waveOver > 0 && !EnemyOpen::me->B_AllWavesOver())
            UI_GoBattle::NoteBattleLeft(SaveManager::me->_getLevelID);
    });

    // A battle that was broken off by the return to the login leaves these behind.
    list_inBattleTanks.clear();
    dic_enmInsID_routeID.clear();
    _receviedStarDrag = DragPhase::none;
    b_guideHandDoing = false;
    IdleModeManager::b_inBattle = false;
    ReleaseAll();

    // The function captures nothing and asks the static members each time, so it can still be
    // called when this object is gone and then answers none.
    BundleManager::battleStatus = [] {
        if (!gameManager) return BattleStatus::none;
        return _victoryID > 0 ? BattleStatus::over : BattleStatus::running;
    };
    Init();
    b_startBattle = true;
}

// ==== the battle and its clock

void GameManager::Init()
{
    InitSet_1();
    InitSet_2();
    InitSet_Start();

    // OnFrame waits for this, so it comes after all three steps of the set-up.
    b_init = true;
    engine::Log("GameManager 初始化完毕！");  // set up
    if (AppAnalyticsExamples::me)
        AppAnalyticsExamples::me->OnLevelStart(SaveManager::_xunhuanTypeMinus, SaveManager::me->_getLevelID);
}

void GameManager::InitSet_1()
{
    AwkSetMainCamera();

    GetTechnology();
    Dashboard::ClearData();
    // Opens VictorySet again, which returns at once while the number is above 0.
    _victoryID = 0;
    Home::b_isFalure = false;
    SaveManager::me->_failGuideID = 0;
    engine::Device::Screen().b_neverSleeps = true;
    ShowAllRoleLevelMark();
}

void GameManager::GetTechnology()
{
    const SaveManager& save = *SaveManager::me;
    // Cut to a whole number, so 12.9 counts as 12; the other three keep their fractions. All four
    // are copies, and AllTankAttReset fetches them again when something has changed.
    _techATK = int(save.GetTechFloat(TechAtt::attack));
    _techRange = save.GetTechFloat(TechAtt::range);
    _techRate = save.GetTechFloat(TechAtt::attackRate);
    _techCrit = save.GetTechFloat(TechAtt::crit);
    // What the lord's technology adds.
    engine::Log("------获取领主科技 的数值 _techATK = " + std::to_string(_techATK) +
                " _techRange = " + engine::PrintNumber(_techRange) + " _techRate = " + engine::PrintNumber(_techRate) +
                " _techCrit = " + engine::PrintNumber(_techCrit));
}

void GameManager::AwkSetMainCamera()
{
    if (LobbyManager::me) {
        // With a lobby in the world the battle uses the camera it was given. Without one it
        // searches by name, and takes the engine's main camera, with an error in the log, only
        // when the name is not found.
        mainCamera = battle_Go_Camera;
    } else if (const ObjectRef named = engine::World::Find("Main Camera")) {
        mainCamera = named->Get<engine::Camera>();
    } else {
        mainCamera = engine::Camera::Main();
        engine::LogError("Main Camera == null");
    }
}

void GameManager::InitSet_2()
{
    // The book comes first, since ResetForeverAtt adds the book's bonuses to the values of this
    // battle.
    if (UI_HandBook::me) UI_HandBook::me->ResetAttDataAndSlider_1();
    ResetForeverAtt(true);

    // A new lobby is set up too, and its guides have yet to read how the last battle went.
    if (!IdleModeManager::b_inBattle) return;
    SaveManager& save = *SaveManager::me;
    // The id is kept only for a first level; "0" stands for any other.
    save._lastGetLevelID = LevelData::B_FirstLevel(save._getLevelID) ? save._getLevelID : "0";
    save.b_lastLevelIsFail = false;
}

void GameManager::InitSet_Start()
{
    // The panel is moved 4000 units aside and not switched off.
    upgradeTankPanel->SetAnchored({4000, 0});
    RemoveAllMine();
    ResetSkillButtonsCoolTime();
}

// The player may start anew from the lobby while a battle runs behind it, or after it has ended there.
void GameManager::DropLastBattle()
{
    // Comes before the clearing, while the wave count and the level still belong to the old
    // battle. One that has already ended is not saved as broken off.
    if (IdleModeManager::B_BattleRuns()) SaveManager::me->SaveBrokenOffLevel(EnemyOpen::me->_waveOver);
    CloseAllOfBattle();
    victoryPanel->SetActive(false);

    StopAllRoutines();  // called enemies, a voice
    if (saveTalkSource) saveTalkSource->object->Destroy();
    dic_enmInsID_routeID.clear();
    Dashboard::ClearData();
    // Lets go of every holder and not just of this one: VictorySet leaves the battle held, and a
    // pick or the settings may hold it as well.
    ReleaseAll();
    // Otherwise the new battle would count as decided: VictorySet would do nothing and called
    // enemies would not appear.
    _victoryID = 0;
}

// Whatever has opened over the field, and whatever would still open.
void GameManager::CloseAllOfBattle()
{
    CancelDelays();  // late hits would still pay
    if (FirstStageGuide::me) FirstStageGuide::me->BreakOff();
    UI_BossItemShow::me->ForeceClose();
    kCreatRandomRoleManager::me->ClearPannel();
    uI_XunHuanShowOver->object->SetActive(false);
    StopRoutine(co_warning);
    t_warning->object->SetActive(false);
    StopGuideHandAction();
    ClosePanelsOfPlayer();
}

void GameManager::ClosePanelsOfPlayer()
{
    if (!IdleModeManager::b_inBattle) return;  // they were closed on the way to the lobby
    PlceOverOtherSet();
    CloseUpgradePannel();
    CloseBoards();
    SettingPanel::me->CloseAll();
}

void GameManager::CloseBoards()
{
    // Asked here again because HoldForPick comes straight to this method, without the check in
    // ClosePanelsOfPlayer.
    if (!IdleModeManager::b_inBattle) return;
    UIManager& ui = *UIManager::uiManager;
    ui.CloseDescription();
    if (ui.IsOpen(*Dashboard::me->object) || !ui.B_BlurIsReady()) Dashboard::me->BtnOFFDashBoard();
    if (statDataPannelSave) ui.SetChildClosePannel(*statDataPannelSave);
}

void GameManager::OnFrame()
{
    // b_init is false between the result and the next set-up, b_inBattle while the lobby is in
    // front. In either case dragging and touching must rest.
    if (!b_init || !IdleModeManager::b_inBattle) return;

    DragTank_Update();
    TouchTank_Update();
    // The upgrade panel is brought up to date in every fifth frame only; drags and touches need
    // each one.
    if (engine::FrameCount() % 5 == 0) SetUpgradePannel();
}

// A phone stands still in the background. A minimised window does not, and the battle would be lost unseen.
void GameManager::OnPause(bool b_paused)
{
    // The pause is held under object, the result under this object itself. Coming back to the
    // window therefore ends only its own pause and does not set a finished battle going.
    if (!b_paused) return ReleaseBattle(*object);
    // Must come before HoldBattle: TimeStop opens the settings only while nothing holds the
    // battle, so after it the panel would stay shut.
    TimeStop();
    HoldBattle(*object);
}

// Not every system tells that a window is there again.
void GameManager::OnFocus(bool b_focused)
{
    if (b_focused) ReleaseBattle(*object);
}

void GameManager::TimeStop()
{
    if (IdleModeManager::b_inBattle && !SaveManager::gamePause) SettingPanel::me->OpenPanel();
}

void GameManager::RefreshGameSpeed()
{
    // The extra speed is added to the normal one and replaces the extra before it: UpGameSpeed(1)
    // followed by UpGameSpeed(0.5) leaves 0.5 above normal, not 1.5.
    _saveTimeScale = orginTimeScale + _timeScaleUp;
    engine::SetTimeScale(_saveTimeScale);
}

void GameManager::UpGameSpeed(float _up)
{
    _timeScaleUp = _up;
    RefreshGameSpeed();
}

void GameManager::RebackGameSpeed() { UpGameSpeed(0); }

void GameManager::GMSetGameSpeed(float timeScale)
{
    // Leaves _timeScaleUp as it is, so the next RefreshGameSpeed returns to the normal speed plus
    // that extra.
    _saveTimeScale = timeScale;
    engine::SetTimeScale(timeScale);
}

void GameManager::HoldBattle(const engine::Thing& holder)
{
    // Strikes the holder out first, so it is in the list once at most and a single release is
    // enough, however often it has held.
    ReleaseBattle(holder);
    holders.emplace_back(const_cast<engine::Thing&>(holder));
    SaveManager::gamePause = true;
}

// A hand that moves a role as the cards appear ends what it has begun. Later it would drop the role unseen.
void GameManager::HoldForPick(const engine::Thing& pick)
{
    constexpr float untilNoticed = 0.3f * orginTimeScale;
    CloseBoards();
    HoldBattle(pick);
    // Asked again when the time is up, because the player may have let go of the role by then.
    Delay(untilNoticed, [this] {
        if (_receviedStarDrag != DragPhase::none) PlceOverOtherSet();
    });
}

void GameManager::ReleaseBattle(const engine::Thing& holder)
{
    // Also drops holders that no longer exist, so one that was destroyed without a release does
    // not hold the battle beyond the next call. Holders are compared by address.
    std::erase_if(holders, [&](const Ref<engine::Thing>& other) { return !other || &*other == &holder; });
    // With the settings and a pick both holding, releasing one leaves the game paused until the
    // other lets go too.
    SaveManager::gamePause = !holders.empty();
}

void GameManager::ReleaseAll()
{
    holders.clear();
    SaveManager::gamePause = false;
}

void GameManager::VictorySet()
{
    // The first result stands; any later call, from wherever it comes, changes nothing.
    if (_victoryID > 0) return;
    // The last wave has fallen, so neither the base nor the player can lose any more.
    if (EnemyOpen::me->B_AllWavesOver() && !EnemyOpen::b_isVictory) return EnemyOpen::me->XunHuanVictory();
    // Set before the closing and saving, so whatever calls back meanwhile meets the check above.
    // CreatEnmeyIE stops by it too.
    _victoryID = 1;

    CloseAllOfBattle();
    AudioControl::me->StopMusic(View::battle);
    SaveManager::me->b_lastLevelIsFail = !EnemyOpen::b_isVictory;
    SaveManager::me->SaveLevelToServer(SaveManager::me->_getLevelID, EnemyOpen::me->_waveOver,
                                       EnemyOpen::me->WaveOverPercent());
    // Nothing in this method lets go again. The hold lasts until ReleaseAll, when the battle is
    // dropped or a new one is created.
    HoldBattle(*this);

    // The save has been started above, so the routine has something to wait for; other modes show
    // the result at once.
    if (SaveManager::me->b_levelHavePerItem)
        StartRoutine(VictoryDealayIE());
    else
        ActiveVictoryPannel();

    // A battle that was sped up would otherwise speed up the result panel as well. _saveTimeScale
    // keeps the battle's value.
    engine::SetTimeScale(1);
    BundleManager::me->BreakAB();
    // Stops the work of OnFrame, since there is nothing left to drag or upgrade.
    b_init = false;
    if (IdleModeManager::B_BattleBehindLobby()) UI_GoBattle::me->TellResult();
}

// In modes whose rewards only the backend knows.
engine::Routine GameManager::VictoryDealayIE()
{
    {
        // Lives in a block of its own, so the spinner is gone before the panel opens.
        const WaitSpinner spinner;
        co_await engine::Until([] { return !SaveManager::saveLevelDataDoing; });
    }
    ActiveVictoryPannel();
}

void GameManager::ActiveVictoryPannel()
{
    victoryPanel->SetActive(true);
    UIManager::uiManager->SetChildOpenPannel(*victoryPanel);
    victoryPanel->Get<UI_Victory>()->CallMe();
}

// The dead, the parked and those who are just coming too, so not only those of the list.
static std::vector<Ref<MapCube>> SlotsWithRoles()
{
    std::vector<Ref<MapCube>> slots = MapCubeParent::me->AllSlots();
    // Each slot that is left has a role, so callers use its tankAI without asking.
    std::erase_if(slots, [](const Ref<MapCube>& slot) { return slot->B_TankisNULL(); });
    return slots;
}

void GameManager::AllTankDown()
{
    for (const Ref<MapCube>& slot : SlotsWithRoles()) slot->RemoveTank();
}

void GameManager::ClearGround()
{
    // The list may hold robots that are gone or switched off, and only active ones are told to
    // die.
    for (const Ref<RobotAI>& robot : robots)
        if (robot && robot->object->IsActive()) robot->Dead();
    // Goes through a copy of the roots, since giving an object back to the pool may change the
    // list itself. The effects are returned for later use, not destroyed.
    for (engine::Object* root : std::vector(engine::World::Roots()))
        if (root->Get<EffectSetRangeDamage>()) BattlePool()->GiveBack(*root);
    RemoveAllMine();
}

void GameManager::ResetSkillButtonsCoolTime()
{
    for (const Ref<SkillButton>& skill : skillButtons) skill->RestMe();
}

void GameManager::CameraDOFieldViewToBattle(float _duration)
{
    // The battle has the wider angle, 14 against the 10 of the lobby, so more of the field is
    // seen.
    engine::Tween::To(*battle_Go_Camera, &engine::Camera::fieldOfView, 14, _duration);
}

void GameManager::CameraDOFieldViewToLobby(float _duration)
{
    engine::Tween::To(*battle_Go_Camera, &engine::Camera::fieldOfView, 10, _duration);
}

// The canvases must lie in the order of BattleCanvas; at throws for a place that does not exist.
engine::Canvas& GameManager::MainCanvas(BattleCanvas which) const { return *mainCanvas.at(size_t(which)); }

// ==== enemies that others call

void GameManager::CreatEnmey(const SummonedEnemies& summoned) { StartRoutine(CreatEnmeyIE(summoned)); }

// Takes its order by value: the routine goes on after the caller has returned, when a reference
// might point to nothing.
engine::Routine GameManager::CreatEnmeyIE(SummonedEnemies summoned)
{
    const ObjectRef original = EnemyOpen::me->GetEnemyPrefab(summoned._enemyLine);
    // Keeps the waypoint within the list: of five waypoints, index 9 becomes 4 and -1 becomes 0.
    // At least one waypoint is needed.
    const int next = std::clamp(summoned._index, 0, int(summoned.waypoints.size()) - 1);
    summoned.frmEnemyPos.y = summoned.waypoints[next]->Position().y;  // whoever calls them may be in the air
    for (int i = 0; i < summoned._count; ++i) {
        // Asked before each enemy, as time passes between them and the battle may end halfway
        // through.
        if (_victoryID > 0 || IdleModeManager::b_clearEnmyDoing) co_return;  // the next battle would inherit them
        const ObjectRef object = BattlePool()->Spawn(original, summoned.frmEnemyPos);
        if (!object) co_return;

        EnemyAI& enemy = *object->Get<EnemyAI>();
        // Enemies come from a pool and may still carry the values of their last life, so each is
        // set anew. Level and wave bonuses go before ResetMe, the two flags after it; keep that
        // order.
        enemy._level = summoned._level;
        enemy._defenUp_frmWave = 0;
        enemy._hpUp_frmWave = summoned._hpUp_frmWave;
        enemy._toHomeDamageUp_frmWave = summoned._toHomeDamageUp_frmWave;
        enemy._level_toHomeDmage = 0;
        enemy.b_needCheckLifeTime = false;
        enemy.ResetMe(summoned._enemyLine);
        enemy.b_iAmHide = false;
        enemy.b_iamSunmon = true;
        // The count and the list must grow together, since a called enemy belongs to the battle
        // like those of a wave.
        ++EnemyOpen::_enemyLife;
        EnemyOpen::me->AddInAllEnemysList(enemy);

        enemy.waypoints = summoned.waypoints;
        enemy._index = next;
        enemy.ApplyModelRotation(enemy.waypoints[next]->Position());

        // They jump out in a ring.
        constexpr float ringRadius = 2;
        // The circle is shared out evenly: of four enemies the second gets 90 degrees and lands 2
        // units along z. The division is in floating point, so counts that do not divide 360 leave
        // no gap.
        const float angle = glm::radians(360.f / summoned._count * i);
        const engine::Vec3 place =
            summoned.frmEnemyPos + ringRadius * engine::Vec3(std::cos(angle), 0, std::sin(angle));
        // Starts at nothing and grows to full size in 0.3 seconds, while the jump takes 0.5.
        object->SetLocalScale(engine::Vec3(0));
        engine::Tween::Move(*object, place, 0.5f).Ease(engine::Ease::outQuad);
        engine::Tween::Scale(*object, 1, 0.3f).Ease(engine::Ease::outBack);
        // One after another, so the fifth follows 0.4 seconds after the first.
        co_await engine::Seconds(0.1f);
    }
}

// ==== what counts for every role of this battle

void GameManager::ResetForeverAtt(bool b_frmAwake)
{
    // The book may close while a battle waits behind the lobby: what that one has brought its roles stays.
    if (b_frmAwake) {
        SaveManager::me->Clear_ChKey_BattleLevel();
        SaveManager::me->Clear_ChKey_BattleSkill();
    }

    dic_foreverAtt_Float.clear();
    // Every name is entered with 0 first, so it can be found even when the book gives nothing for
    // it. The bonuses are added afterwards; a name that is not listed here starts from 0 too.
    for (const char* name : {ForAll::damage, ForAll::defence, ForAll::attackSpeed, ForAll::hitPoints,
                             ForAll::critDamage, ForAll::crit, ForAll::skillDamage, ForAll::damageTaken, "gold",
                             ForAll::recovery, "sk_Gun", "sk_Gun_Up", "sk_BingD", "sk_BingD_Up", "sk_HuiFuZZ"})
        dic_foreverAtt_Float[name] = 0;
    for (const auto& [name, bonus] : SaveManager::me->dic_handBookAtt_Float) dic_foreverAtt_Float[name] += bonus;

    // During the set-up the roles are left alone; later the ones on the field have to take over
    // the new sums.
    if (!b_frmAwake) AllTankAttReset();
}

void GameManager::TankAttReset(int _chKey)
{
    // Goes through all slots, since several roles with the same key may stand on the field.
    for (const Ref<MapCube>& slot : SlotsWithRoles())
        if (slot->tankAI->chKey == _chKey) slot->tankAI->GetSetAtt();
}

void GameManager::AllTankAttReset()
{
    // The technology is fetched before the roles, so that none is worked out with the old values.
    GetTechnology();
    for (const Ref<MapCube>& slot : SlotsWithRoles()) slot->tankAI->GrowMeanwhile();
}

void GameManager::AllTaknRangeUpBossTime()
{
    // Goes by the list of those in battle, unlike the resets above, so parked or dead roles do not
    // get the range.
    for (const Ref<TankAI>& tank : list_inBattleTanks) tank->Call_Buff_UpRange(1, 20, BossTimeUP);
}

}  // namespace MyGame
