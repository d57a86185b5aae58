#include "battle/field/EnemyOpen.h"

#include <algorithm>
#include <utility>

#include "account/player/ItemManager.h"
#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "battle/IdleModeManager.h"
#include "battle/LevelData.h"
#include "battle/field/GetWaypointManager.h"
#include "battle/field/MapCubeParent.h"
#include "battle/field/SupplyHome.h"
#include "battle/guides/FirstStageGuide.h"
#include "battle/guides/UI_BossItemShow.h"
#include "battle/hud/Dashboard.h"
#include "battle/hud/UI_WaveTips.h"
#include "battle/hud/UI_XunHuanShowOver.h"
#include "content/BattlePool.h"
#include "content/BundleManager.h"
#include "data/Enemies.h"
#include "data/Levels.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/pool/ObjectPool.h"
#include "ui/AudioControl.h"
#include "ui/UIManager.h"
#include "ui/lobby/UI_GoldExpPannel.h"
#include "units/enemies/EnemyAI.h"

namespace MyGame {

using engine::Ref;
using engine::Seconds;
using engine::Until;

Ref<EnemyOpen> EnemyOpen::me;
int EnemyOpen::_enemyLife = 0;
bool EnemyOpen::b_isVictory = false;
engine::Callback<int> EnemyOpen::Action_EnemyMet;
bool EnemyOpen::b_isFirstGuide = false;
bool EnemyOpen::b_isHandGuideActive = false;

const engine::Class<EnemyOpen> EnemyOpen::listed = engine::Class<EnemyOpen>("EnemyOpen")
                                                       .Static("me", &EnemyOpen::me)
                                                       .Static("_enemyLife", &EnemyOpen::_enemyLife)
                                                       .Static("b_isVictory", &EnemyOpen::b_isVictory)
                                                       .Static("b_isFirstGuide", &EnemyOpen::b_isFirstGuide)
                                                       .Static("b_isHandGuideActive", &EnemyOpen::b_isHandGuideActive)
                                                       .Field("_waveNow", &EnemyOpen::_waveNow)
                                                       .Field("_waveOver", &EnemyOpen::_waveOver)
                                                       .Field("_nowtimer", &EnemyOpen::_nowtimer);

void EnemyOpen::OnCreated()
{
    me = *this;
    _enemyLife = 0;
    b_isVictory = false;
    b_isFirstGuide = false;
}

void EnemyOpen::OnFrame()
{
    if (!b_init) return;
    _timr += engine::FrameTime();
    if (_timr < 1) return;
    _timr = 0;
    ++_nowtimer;
}

// ==== starting

void EnemyOpen::InitMe()
{
    if (co_init) StopAllRoutines();
    co_init = StartRoutine(InitMeIE());
}

engine::Routine EnemyOpen::InitMeIE()
{
    co_await Until([] { return GameManager::b_init; });
    if (!SaveManager::me->getWave) engine::LogError("NULL ");
    AwakeReSet();
}

void EnemyOpen::AwakeReSet()
{
    waveData = SaveManager::me->getWave;
    if (!waveData)
        engine::LogError("SaveManager.me.getWave==null，这个关卡可能没有模组");  // the level has no wave plan
    _enemyLife = 0;
    _waveOver = 0;
    _waveNow = 0;
    _xh_nowLine = LevelData::XunHuanDataLine(SaveManager::me->_getLevelID);
    b_isVictory = false;
    b_isBossTime = false;

    GetWaypointManager::me->Init();
    LevelData::me->SetLevelPlaneTexture(LevelMode::XunHuan);
    MapCubeParent::me->MoveToNewLevelPos();
    Dashboard::ClearData();
    ResetWaveText();

    StopAllRoutines();
    if (waveData) {
        for (const WaveChildDataClass& group : waveData) SetPrefabPool(group._enemyLines);
        StartRoutine(OpenEnemy());
    }
    CheckFirstGuide();
    b_init = true;
}

void EnemyOpen::SetPrefabPool(const std::string& _enemyLines)
{
    for (const int line : UIManager::StringToIntList(_enemyLines)) GetEnemyPrefab(line);
}

// New players are led through the first battle until they have won it.
void EnemyOpen::CheckFirstGuide()
{
    const std::string& levelID = SaveManager::me->_getLevelID;
    b_isHandGuideActive = levelID == "1|40000";
    if (!b_isHandGuideActive || FirstStageGuide::me || !LevelData::B_FirstLevel(levelID)) return;

    const ObjectRef original = BundleManager::me->LoadPrefabAB("lobby_once_ui", "MP_FirstGuide", 0.5f);
    if (!original) return;
    engine::Log("第一关引导");  // the lessons of the first level
    original->Copy(&*GameManager::gameManager->upgradeTankPanel->Parent());
}

void EnemyOpen::BtnToNextWave()
{
    AudioControl::me->GoGUIAudioFormChild(GuiSound::start);
    ShowWaveTip();
    SetToNextWave();
}

void EnemyOpen::ShowWaveTip()
{
    UI_XunHuanShowOver& banner = *GameManager::gameManager->uI_XunHuanShowOver;
    banner.object->SetActive(true);
    if (SaveManager::me->levelMode == LevelMode::XunHuan) banner.ShowNextWave(0, true);
}

static void ShowNextWaveAction() { GameManager::gameManager->CameraDOFieldViewToBattle(3); }

void EnemyOpen::SetToNextWave()
{
    GameManager::gameManager->HideAllRoleLevelMark();
    LevelData::me->XunHuanGoNextBattleNeedHideGUI();
    ItemManager::me->goldExpCom->HideAll();
    if (IdleModeManager::b_inBattle) IdleModeManager::me->BattleAudio_OFF(false);
    IdleModeManager::me->ResetTanksAndClearEnemys();

    StartRoutine(NextLevelIE());
    CancelDelays();
    Delay(3, ShowNextWaveAction);
}

engine::Routine EnemyOpen::NextLevelIE()
{
    co_await Seconds(2.2f);
    co_await Until([] { return !IdleModeManager::b_clearEnmyDoing; });  // which takes long with many enemies
    GoNextLevel();
}

static void XH_NextWaveDataSet()
{
    if (GameManager::_victoryID <= 0) LevelData::me->SetDataToSaveManager(LevelMode::XunHuan);
}

void EnemyOpen::GoNextLevel()
{
    // The player may be back in the lobby by now, and look at another stage.
    int& selected = SaveManager::me->_xunhuanSelectBattleLine;
    const int seen = std::exchange(selected, LevelData::XunHuanDataLine(SaveManager::me->_getLevelID));
    XH_NextWaveDataSet();
    AwakeReSet();
    selected = seen;
}

ObjectRef EnemyOpen::GetEnemyPrefab(int _enemyLine)
{
    const auto [entry, b_new] = emeyLine_emeyCach.try_emplace(_enemyLine);
    if (!b_new) return entry->second;

    const ObjectRef model = UIManager::GetMonsterPrefab(SaveManager::me->dataEnemyM[_enemyLine].prefab);
    if (!model) return nullptr;

    constexpr int preload = 5;
    UIManager::RereshMeshShader_FixOutLine_Shared(model);
    engine::Log("emeyLine_emeyCach.Add(_enmLine, enemyCach);" + std::to_string(_enemyLine));
    if (const Ref<engine::ObjectPool> pool = BattlePool())
        pool->Register(model, preload);
    else
        engine::LogError("EnemyOpen: the scene has no pool battlePool");
    return entry->second = model;
}

// ==== the waves

// At the point where enemies come from.
static void ShowWaveEffect(engine::Object& shown, engine::Object& hidden)
{
    hidden.SetActive(false);
    shown.SetActive(true);
    if (const ObjectRef& start = GetWaypointManager::me->monsterCreatPoint) shown.SetPosition(start->Position());
}

static void ShowWaveEffectStart()
{
    const GameManager& field = *GameManager::gameManager;
    ShowWaveEffect(*field.ef_waveEffect_start, *field.ef_waveEffect_end);
}

static void ShowWaveEffectEnd()
{
    const GameManager& field = *GameManager::gameManager;
    ShowWaveEffect(*field.ef_waveEffect_end, *field.ef_waveEffect_start);
}

// The way that the first of them will take.
static void ShowRouteMark(const std::vector<WaveChildDataClass>& groups)
{
    if (!groups.empty()) GameManager::gameManager->MarkSmear(groups.front()._routeID);
}

engine::Routine EnemyOpen::OpenEnemy()
{
    co_await Seconds(2);

    _NeedDeadEnmey = 0;
    _creatEnmeyIECount = 0;
    for (_waveNow = 0; _waveNow <= _waveMax; ++_waveNow) {
        engine::Log("waveNow:" + std::to_string(_waveNow));
        const std::vector<WaveChildDataClass> groups = GetWaveChilds();
        _timr = 0;
        _nowtimer = 0;
        ResetWaveText();
        // The last wave of a plan with one group for each. Ours have more groups, so this never holds.
        if (std::distance(waveData.begin(), waveData.end()) == _waveNow + 1) BundleManager::me->BreakAB();
        if (_waveNow == 0) {
            ShowWaveEffectStart();
            co_await Seconds(2);
            ShowRouteMark(groups);
        }

        if (SaveManager::gamePause) engine::Log("战斗中 游戏暂停了");  // the battle is paused
        co_await Until([] { return !SaveManager::gamePause; });
        for (const WaveChildDataClass& group : groups) StartRoutine(CreatEnemyPrefab(group));

        // One after the other: a boss may call others while it dies.
        co_await Until([this] { return _NeedDeadEnmey <= 0; });
        co_await Until([this] { return !b_isBossTime; });
        co_await Until([] { return _enemyLife <= 0; });
        co_await Until([] { return !UI_BossItemShow::b_iAmOpen; });
        ++_waveOver;
        if (IdleModeManager::B_BattleRuns()) SaveManager::me->NoteHeldWaves(_waveOver);
        engine::Log("进度：" + std::to_string(_waveOver) + " /" + std::to_string(_waveMax));  // progress
    }

    co_await Seconds(4.2f);
    GameManager::ReleaseAll();
    co_await Until([this] { return B_VictoryCheck(); });
    engine::Log("胜利条件满足，准备结束关卡");  // won; the level is about to end
    co_await Seconds(3);
    ShowWaveEffectEnd();
    XunHuanVictory();
}

std::vector<WaveChildDataClass> EnemyOpen::GetWaveChilds() const
{
    std::vector<WaveChildDataClass> groups;
    for (const WaveChildDataClass& group : waveData)
        if (group._wave == _waveNow) groups.push_back(group);
    return groups;
}

// Of several the last one never comes: it is there to close the list.
static int GetEnmeyLine(const std::vector<int>& lines) { return lines[engine::RandomInt(0, int(lines.size()) - 1)]; }

engine::Routine EnemyOpen::CreatEnemyPrefab(WaveChildDataClass group)
{
    const std::vector<int> lines = UIManager::StringToIntList(group._enemyLines);
    if (lines.empty()) {
        engine::LogError("关卡方案模组中enemy填写错误");  // the wave plan names no enemy
        co_return;
    }
    const int line = GetEnmeyLine(lines);
    _NeedDeadEnmey += group._count;
    ++_creatEnmeyIECount;

    // An empty field does not wait.
    float delay = group._delayTime * GameManager::orginTimeScale;
    while (delay > 0) {
        if (!SaveManager::gamePause) delay -= engine::FrameTime();
        if (_enemyLife <= 0) delay = 0;
        co_await engine::NextFrame();
    }

    for (int i = 0; i < group._count && GameManager::b_startBattle; ++i) {
        co_await Until([] { return !SaveManager::gamePause; });
        if (i > 0) co_await Seconds(group._gapTime);
        if (!CreatOneEnemy(group, line, i == 0)) MinusNowWaveEnemyCount();  // or its wave would never end
    }
    --_creatEnmeyIECount;
}

// At the start of its route, or dropping onto it further on.
static void GetWayPointSet(EnemyAI& enemy, const Route& route, int start)
{
    enemy.waypoints = route;
    if (start == 0) return;
    enemy._index = start;
    enemy.ClimboutGO();
}

static void SaveEnmeyRouteToDic(const EnemyAI& enemy, int _routeID)
{
    const int lastRoute = int(GetWaypointManager::me->routeList.size()) - 1;
    GameManager::dic_enmInsID_routeID[enemy.object->Id()] = std::clamp(_routeID, 0, lastRoute);
}

bool EnemyOpen::CreatOneEnemy(const WaveChildDataClass& group, int _enemyLine, bool b_first)
{
    const Route route = GetWaypointManager::me->GetOne(group._routeID);
    if (route.empty()) return false;
    const int start = std::clamp(group._climboutRouteID, 0, int(route.size()) - 1);
    const ObjectRef object = BattlePool()->Spawn(GetEnemyPrefab(_enemyLine), route[start]->Position());
    if (!object) return false;

    EnemyAI& enemy = *object->Get<EnemyAI>();
    const std::vector<float> diff = DiffLevelData();
    enemy.b_needCheckLifeTime = b_first;
    enemy._level = int(diff[0]);
    enemy._level_toHomeDmage = diff[1];
    enemy._toHomeDamageUp_frmWave = group._damageUp;
    enemy._hpUp_frmWave = group._hpUp;
    enemy.ResetMe(_enemyLine);
    GetWayPointSet(enemy, route, start);
    SaveEnmeyRouteToDic(enemy, group._routeID);
    enemy.b_iAmHide = false;

    ++_enemyLife;
    AddInAllEnemysList(enemy);
    return true;
}

// The level of the enemies, and what they add to their damage to the base.
std::vector<float> EnemyOpen::DiffLevelData() const
{
    const std::string& diff = LevelData::GetXunHuanDataObject()[_xh_nowLine].diff;
    std::vector<float> strength = diff.empty() ? std::vector<float>{} : UIManager::StringToFloatList(diff);
    strength.resize(2);
    return strength;
}

// At the end, also one that was there in another life: some choose the first, or draw one by its place.
void EnemyOpen::AddInAllEnemysList(EnemyAI& enemy)
{
    auto& all = GameManager::gameManager->allEnemys;
    std::erase(all, Ref<EnemyAI>(enemy));
    all.emplace_back(enemy);
    Action_EnemyMet(enemy._dataLine);
}

void EnemyOpen::ResetWaveText() const { GameManager::gameManager->uI_WaveTip->SetWaveText(_waveNow); }

void EnemyOpen::IsBossTime(bool isBoss)
{
    b_isBossTime = isBoss;
    if (!isBoss && _waveNow >= _waveMax)
        engine::Log("最后一波Boss战结束，重置相关计数");  // the last boss fight is over
}

// ==== their end

// Asked after the last wave: only a boss that can still be seen puts the victory off.
bool EnemyOpen::B_VictoryCheck()
{
    auto& all = GameManager::gameManager->allEnemys;
    const bool b_someoneVisible =
        std::ranges::any_of(all, [](const Ref<EnemyAI>& enemy) { return enemy && enemy->IsInBattle(); });
    if (b_isBossTime && b_someoneVisible) return false;

    const std::string counters =
        "_enemyLife=" + std::to_string(_enemyLife) + ", _NeedDeadEnmey=" + std::to_string(_NeedDeadEnmey);
    engine::Log("B_VictoryCheck: " + counters + ", _creatEnmeyIECount=" + std::to_string(_creatEnmeyIECount));
    // Enemies are counted that nobody can see; the counters are put right.
    if (!b_someoneVisible && (_enemyLife > 0 || _NeedDeadEnmey > 0))
        engine::LogWarning("检测到胜利检查时敌人计数异常! " + counters + ", 但实际可见敌人=0，强制修正");

    engine::Log("最后一波Boss已经击败，立即触发胜利");  // the last boss has fallen
    _enemyLife = 0;
    _NeedDeadEnmey = 0;
    _waveOver = waveCount;
    // Forgets so many enemies. The dead stay in the list, so every battle has some.
    if (!all.empty()) engine::Log("清理残留的 " + std::to_string(all.size()) + " 个敌人引用");
    all.clear();
    return true;
}

void EnemyOpen::XunHuanVictory()
{
    b_isVictory = true;
    SupplyHome::me->CreatHpSlider();
    GameManager::gameManager->AllTankDown();
    SaveManager::me->CheckSaveTask();
    GameManager::gameManager->VictorySet();
}

}  // namespace MyGame
