#include "battle/field/EnemyOpen.h"

#include <algorithm>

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
#include "content/BundleManager.h"
#include "engine/animation/Tween.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/drawing/Camera.h"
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
    _timr += engine::FrameTime();
    if (_timr < 1) return;
    _timr = 0;
    ++_nowtimer;
}

// ==== starting

void EnemyOpen::InitMe()
{
    _enemyLife = 0;
    _waveOver = 0;
    _waveNow = 0;
    b_isVictory = false;
    b_isBossTime = false;
    b_isHandGuideActive = SaveManager::me->_getLevelID == "1|40000";

    GetWaypointManager::me->Init();
    LevelData::me->SetLevelPlaneTexture();
    MapCubeParent::me->MoveToNewLevelPos();
    Dashboard::ClearData();
    GameManager::gameManager->uI_WaveTip->SetWaveText(_waveNow);

    if (!SaveManager::me->getWave) {
        engine::LogError("SaveManager.me.getWave==null，这个关卡可能没有模组");
        return;
    }
    for (const WaveChildDataClass& group : SaveManager::me->getWave)
        for (const int line : UIManager::StringToIntList(group._enemyLines)) GetEnemyPrefab(line);
}

void EnemyOpen::BtnToNextWave()
{
    const GameManager& field = *GameManager::gameManager;
    AudioControl::me->GoGUIAudioFormChild(GuiSound::start);
    field.uI_XunHuanShowOver->object->SetActive(true);
    field.uI_XunHuanShowOver->ShowNextWave();

    LevelData::me->XunHuanGoNextBattleNeedHideGUI();
    ItemManager::me->goldExpCom->HideAll();
    IdleModeManager::me->ResetTanksAndClearEnemys();
    CheckFirstGuide();
    StartRoutine(GoNextLevel());
}

// New players are led through the first battle until they have won it.
void EnemyOpen::CheckFirstGuide()
{
    if (FirstStageGuide::me) FirstStageGuide::me->BreakOff();
    if (!b_isHandGuideActive || SaveManager::B_IsWon(SaveManager::me->_getLevelID)) return;

    const ObjectRef original = BundleManager::me->LoadPrefabAB("lobby_once_ui", "MP_FirstGuide", 0.5f);
    if (!original) return;
    engine::Log("第一关引导");
    original->Copy(&*GameManager::gameManager->upgradeTankPanel->Parent());
}

engine::Routine EnemyOpen::GoNextLevel()
{
    co_await Seconds(2.2f);
    // New roles must not come before the old ones have gone.
    co_await Until([] { return !IdleModeManager::b_clearEnmyDoing; });
    LevelData::me->SetDataToSaveManager();
    SaveManager::me->_lastGetLevelID = LevelData::b_firstLevel ? SaveManager::me->_getLevelID : "0";
    InitMe();
    if (SaveManager::me->getWave) StartRoutine(OpenEnemy());

    co_await Seconds(0.8f);
    engine::Tween::To(*GameManager::gameManager->battle_Go_Camera, &engine::Camera::fieldOfView, 14, 3);
}

ObjectRef EnemyOpen::GetEnemyPrefab(int _enemyLine)
{
    const auto [entry, b_new] = emeyLine_emeyCach.try_emplace(_enemyLine);
    if (!b_new) return entry->second;

    const ObjectRef model = UIManager::GetMonsterPrefab(SaveManager::me->dataEnemyM[_enemyLine].prefab);
    if (!model) return nullptr;

    constexpr int preload = 5;
    UIManager::RereshMeshShader_FixOutLine_Shared(model);
    engine::ObjectPool::Named("battlePool")->Register(model, preload);
    return entry->second = model;
}

// ==== the waves

engine::Routine EnemyOpen::OpenEnemy()
{
    const GameManager& field = *GameManager::gameManager;
    co_await Seconds(2);

    _NeedDeadEnmey = 0;
    for (_waveNow = 0; _waveNow <= _waveMax; ++_waveNow) {
        _timr = 0;
        _nowtimer = 0;
        field.uI_WaveTip->SetWaveText(_waveNow);
        if (_waveNow == 0) {
            ShowWaveEffect(field.ef_waveEffect_start, field.ef_waveEffect_end);
            co_await Seconds(2);
            ShowFirstRoute();
        }

        co_await Until([] { return !SaveManager::gamePause; });
        for (const WaveChildDataClass& group : SaveManager::me->getWave)
            if (group._wave == _waveNow) StartRoutine(CreatEnemyPrefab(group));

        // One after the other: a boss may call others while it dies.
        co_await Until([this] { return _NeedDeadEnmey <= 0; });
        co_await Until([this] { return !b_isBossTime; });
        co_await Until([] { return _enemyLife <= 0; });
        co_await Until([] { return !UI_BossItemShow::b_iAmOpen; });
        ++_waveOver;
    }

    co_await Seconds(4.2f);
    GameManager::ReleaseAll();
    co_await Until([this] { return !b_isBossTime || !B_SomeoneIsVisible(); });
    co_await Seconds(3);
    ShowWaveEffect(field.ef_waveEffect_end, field.ef_waveEffect_start);
    XunHuanVictory();
}

engine::Routine EnemyOpen::CreatEnemyPrefab(WaveChildDataClass group)
{
    const std::vector<int> lines = UIManager::StringToIntList(group._enemyLines);
    if (lines.empty()) {
        engine::LogError("关卡方案模组中enemy填写错误");
        co_return;
    }
    // Of several the last one never comes: it is there to close the list.
    const int line = lines[engine::RandomInt(0, int(lines.size()) - 1)];
    _NeedDeadEnmey += group._count;

    // An empty field does not wait.
    float delay = group._delayTime * GameManager::orginTimeScale;
    while (delay > 0) {
        if (!SaveManager::gamePause) delay -= engine::FrameTime();
        if (_enemyLife <= 0) delay = 0;
        co_await engine::NextFrame();
    }

    for (int i = 0; i < group._count; ++i) {
        if (!GameManager::b_startBattle) co_return;
        co_await Until([] { return !SaveManager::gamePause; });
        if (i > 0) co_await Seconds(group._gapTime);
        if (!CreatOneEnemy(group, line)) MinusNowWaveEnemyCount();
    }
}

bool EnemyOpen::CreatOneEnemy(const WaveChildDataClass& group, int _enemyLine)
{
    const GetWaypointManager& routes = *GetWaypointManager::me;
    const Route route = routes.GetOne(group._routeID);
    if (route.empty()) return false;
    const int start = std::clamp(group._climboutRouteID, 0, int(route.size()) - 1);
    const ObjectRef object =
        engine::ObjectPool::Named("battlePool")->Spawn(GetEnemyPrefab(_enemyLine), route[start]->Position());
    if (!object) return false;

    EnemyAI& enemy = *object->Get<EnemyAI>();
    const std::vector<float> diff = LevelStrength();
    enemy._level = int(diff[0]);
    enemy._level_toHomeDmage = diff[1];
    enemy._toHomeDamageUp_frmWave = group._damageUp;
    enemy._hpUp_frmWave = group._hpUp;
    enemy.ResetMe(_enemyLine);
    enemy.waypoints = route;
    if (start > 0) {
        enemy._index = start;
        enemy.ClimboutGO();
    }
    enemy.b_iAmHide = false;

    ++_enemyLife;
    AddInAllEnemysList(enemy);
    const int lastRoute = int(routes.routeList.size()) - 1;
    GameManager::dic_enmInsID_routeID[object->Id()] = std::clamp(group._routeID, 0, lastRoute);
    return true;
}

// The level of the enemies, and what they add to their damage to the base.
std::vector<float> EnemyOpen::LevelStrength()
{
    const std::string& diff = SaveManager::me->_getLevelData.diff;
    std::vector<float> strength = diff.empty() ? std::vector<float>{} : UIManager::StringToFloatList(diff);
    strength.resize(2);
    return strength;
}

void EnemyOpen::AddInAllEnemysList(EnemyAI& enemy)
{
    auto& all = GameManager::gameManager->allEnemys;
    if (std::ranges::find(all, Ref<EnemyAI>(enemy)) == all.end()) all.emplace_back(enemy);
    Action_EnemyMet(enemy._dataLine);
}

bool EnemyOpen::B_SomeoneIsVisible() const
{
    return std::ranges::any_of(GameManager::gameManager->allEnemys, [](const Ref<EnemyAI>& enemy) {
        return enemy && !enemy->b_iAmDead && !enemy->b_iAmHide;
    });
}

void EnemyOpen::XunHuanVictory()
{
    b_isVictory = true;
    GameManager::gameManager->allEnemys.clear();
    SupplyHome::me->CreatHpSlider();
    GameManager::gameManager->AllTankDown();
    SaveManager::me->CheckSaveTask();
    GameManager::gameManager->VictorySet();
}

// ==== where they come from

void EnemyOpen::ShowWaveEffect(const ObjectRef& shown, const ObjectRef& hidden)
{
    hidden->SetActive(false);
    shown->SetActive(true);
    if (const ObjectRef& start = GetWaypointManager::me->monsterCreatPoint) shown->SetPosition(start->Position());
}

void EnemyOpen::ShowFirstRoute()
{
    for (const WaveChildDataClass& group : SaveManager::me->getWave) {
        if (group._wave != 0) continue;
        GameManager::gameManager->MarkSmear(group._routeID);
        return;
    }
}

}  // namespace MyGame
