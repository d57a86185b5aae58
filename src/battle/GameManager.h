#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/Names.h"
#include "engine/core/Asset.h"
#include "engine/core/Component.h"
#include "units/BodyBox.h"

namespace MyGame {

class EnemyAI;
class MapCube;
class SkillButton;
class Mine;
class TankAI;
class UI_TankAttShow;
class UI_WaveTips;
class UI_XunHuanShowOver;

using Route = std::vector<ObjectRef>;  // the points that an enemy walks, first to last

// Enemies that another enemy calls.
struct SummonedEnemies {
    int _enemyLine = 0;
    int _level = 0;
    float _hpUp_frmWave = 0;
    float _toHomeDamageUp_frmWave = 0;
    engine::Vec3 frmEnemyPos{0};  // they jump out of this point
    Route waypoints;
    int _index = 0;  // the point of the route they walk toward first
    int _count = 1;
};

// The battle field: what all battle objects share, and all that happens to roles between their summon and
// their end. It lives as long as the lobby; a battle begins with Init and ends once, with VictorySet.
//
// Battle time runs 2.3 times as fast as the player's watch. The tables count the player's seconds, the
// code game seconds.
class GameManager : public engine::Component {
public:
    static engine::Ref<GameManager> gameManager;

    // ==== the battle and its clock (GameManager.cpp)

    void Init();

    static bool b_init;         // a battle is set up and not over
    static bool b_startBattle;  // enemies may come
    static int _victoryID;      // 0: the battle runs, 1: it is over

    static constexpr float orginTimeScale = 2.3f;
    static constexpr float realPerGame = 0.43478262f;  // the player's seconds in a game second
    static float _saveTimeScale;                       // what panels set again after a pause
    void RefreshGameSpeed();                           // the battle's clock, with what was added to it
    void UpGameSpeed(float _up);
    void RebackGameSpeed();

    // Units and waves stand still while anybody holds the battle: a pick, a banner, the pause. This alone
    // writes SaveManager::gamePause during a battle.
    static void HoldBattle(const engine::Thing& holder);
    static void ReleaseBattle(const engine::Thing& holder);
    static void ReleaseAll();

    // Ends the battle, whatever the cause: sends the result and shows it.
    void VictorySet();
    void AllTankDown();  // takes every role off the field

    // ==== who is there

    static std::vector<engine::Ref<TankAI>> list_inBattleTanks;  // on a slot and alive, summoned ones too
    std::vector<engine::Ref<MapCube>> mapCubeList;               // their slots
    // All that came since the field was last cleared. The dead stay in it: skip who is dead or hidden.
    std::vector<engine::Ref<EnemyAI>> allEnemys;
    static std::map<int, int> dic_enmInsID_routeID;  // id of an enemy's object to the number of its route
    std::vector<ObjectRef> list_creatMine;           // laid mines

    void CreatEnmey(const SummonedEnemies& summoned);

    // ==== what roles call (GameManager_Summons.cpp)

    // Both raise the damage by a factor.
    static void CreatSkeleton(float _damage, float _up, const TankAI& tankAI);
    static void CreatRobotRocket(float _damage, float _up, const TankAI& tankAI);
    // Somewhere on the ground near the role, which then fills it; none when there is no place.
    engine::Ref<Mine> SetMine(const std::string& modelPath, const TankAI& tankAI);

    // ==== what counts for every role of this battle

    static std::map<std::string, float> dic_foreverAtt_Float;  // shares by attribute, "damage", "hpUP" ...
    void ResetForeverAtt(bool b_frmAwake);
    void TankAttReset(int _chKey);  // the roles of this line take their attributes anew
    void AllTankAttReset();
    void AllTaknRangeUpBossTime();  // a boss has come

    static int _techATK;  // what the lord's technology adds
    static float _techRange, _techRate, _techCrit;

    // Nothing raises these yet.
    static constexpr float _allTankDamageUp = 0, _allTankOffsetDefenUp = 0, _frmAutoBattleAtkUp = 0;

    static constexpr float _tauntRange = 12;
    static constexpr float _tauntMaxRange = 20;

    // ==== tapping, moving and merging roles (GameManager_Drag.cpp)

    engine::Ref<MapCube> touchMapCube;  // the slot whose role was tapped last

    engine::Ref<MapCube> SlotAt(engine::Vec2 screenPoint) const;  // a role stands for its slot
    static bool B_CanPlace(const TankAI& tank, const MapCube& slot);

    // The role was dropped there: it moves, changes places or merges, as the player can pay for.
    void PlaceTank(MapCube& from, MapCube& target);

    static constexpr int maxBattleStar = 5;
    static bool B_CanMerge(const TankAI& tank, const TankAI& other);
    static bool B_IsMergeable(const TankAI& tank);  // worth a hint

    // ==== new roles (GameManager_Creation.cpp)

    // A role of the player's team, but not this one and none that belongs to the ground; -1 when there is none.
    int _GetRandomRoleKeyFrmTeam(int _outKey) const;

    // The role comes to the first free slot; false when there is none, as the player was told.
    bool CreatNewRoleToPlace(int _tankLine);
    bool CreatNew2StarRoleToPlace(int _tankLine);
    bool CreatOneTank(int _tankLine, MapCube& slot, int _battleStar);  // false: it has no model

    void CallTankLevelUpEffect(int _chKey);
    int InBattleTankCount() const;

    // ==== the panel of one role, marks over all (GameManager_Upgrade.cpp)

    void ShowUpgradePanel();  // for the role on `touchMapCube`
    void CloseUpgradePannel();
    bool B_UpgradePannelIsOpen() const { return b_upgradePannelOpen; }
    void BtnChangeRandomRole();         // another role of the same star takes its place
    void RefreshChangeRandomRoleBtn();  // its price
    void CloseRangeMesh();              // the ring of a role's range

    void ShowAllRoleCanMergeMark();
    void ShowAllRoleLevelMark();
    void HideAllRoleLevelMark();

    // ==== questions about targets and places (GameManager_Queries.cpp)

    static float GetDir(const engine::Object& start, const engine::Object& target);  // distance
    // Squared distance below 6.6 x _atkDir: for 3 that is up to 4.45 units.
    static bool InMyDir(const engine::Object& me, const engine::Object& target, float _atkDir);

    // Measured from the middle of the field, whoever asks. None for an empty list.
    BodyBox GetNearDisTarget(const BodyBoxes& targetlist) const;
    BodyBox GetLongDisTarget(const BodyBoxes& targetlist) const;
    // Measured from the role. An empty list gives the first of the other one.
    static BodyBox GetNearDisTarget(const engine::Object& tankTs, const BodyBoxes& targetlist,
                                    const BodyBoxes& enemylist);
    static BodyBox GetLongDisTarget(const engine::Object& tankTs, const BodyBoxes& targetlist,
                                    const BodyBoxes& enemylist);

    BodyBox GetInBattleLongDisEnemy(const engine::Object& tankTs) const;
    // The enemy that threatens the base most, or none near it. All roles get the same answer for 30 frames.
    BodyBox GetInBattleNearHome(const BodyBoxes& enemyList);
    static constexpr float MAX_PATH_DISTANCE = 20;  // "near": so much of the route is left

    // type 1: enemies, 0: roles.
    static BodyBoxes GetRangeTarget(engine::Vec3 my, float _range, int type);
    static BodyBoxes GetRangeTarget(const engine::Object& my, float _range, int type)
    {
        return GetRangeTarget(my.Position(), _range, type);
    }
    // Whoever stands on a line of 10 units ahead; the layer by its name, "Tank".
    static BodyBoxes GetLineRangeEnemy(const BodyBoxes& targetList, const engine::Object& myTransform,
                                       std::string_view getMask);
    static bool SectorAttack(const engine::Object& target, const engine::Object& my, float angle, float radius);
    static ObjectRef FindFarthestTransform(const std::vector<ObjectRef>& transforms,
                                           const engine::Object& currentObject);
    static bool EnemyInRange(const engine::Collider& collider);

    static engine::Vec3 GetBehindV3(const engine::Object& model, const ObjectRef& toward, float _dir);  // local
    static engine::Vec3 ForwardPos(const engine::Object& target, float _distance);
    static void LookAtTarget(const ObjectRef& Obj, const ObjectRef& toMe, bool b_isChildModel);

    // The place on the canvas that carries hit-point bars and marks.
    engine::Vec2 WorldToUIPosition(engine::Vec3 worldPoint) const;

    static float GetRateTime(const TankAI& tankAI);  // the player's seconds between two attacks

    // ==== effects and signals (GameManager_Effects.cpp)
    //
    // An effect is named "Effect/EF_hit_shell"; a missing one shows nothing. Lives are game seconds, 99 is for
    // good.

    ObjectRef CreatEffect(const std::string& effectName, float _life, engine::Vec3 position, float _scalePer);
    ObjectRef CreateChainEffect(const std::string& effectName, engine::Vec3 start, engine::Vec3 end, float _life);

    // A role's own copy of an effect, started anew with each call. They are kept by the id of their template.
    static ObjectRef InstantiatePool(std::map<int, ObjectRef>& poolDic, const ObjectRef& effect, engine::Vec3 position,
                                     const ObjectRef& parent = nullptr);
    static void ReturnPool(const ObjectRef& effect, float _destroyTime);  // switches it off later

    // Made and destroyed again. The first one is destroyed also after 99.
    void InstantiateEffect(const std::string& effectName, float _life, engine::Vec3 position,
                           const ObjectRef& parent = nullptr);
    ObjectRef InstantiateEffectRe(const std::string& effectName, float _life, engine::Vec3 position,
                                  const ObjectRef& parent = nullptr);

    void CameraShake();

    // A banner: 0 a boss, 3 a boss with its music, 1 a golden box, others the text alone.
    void CallWarning(const std::string& des, float _life, int _aniType);

    void CallTankAudio(int _chKey);  // a role of this line says something
    void MarkSmear(int _routeID);    // shows the way that enemies will take
    // Icons fly from a killed enemy to the counter; "gamePoint" for summon points.
    void FlyingAction(engine::Vec3 startPoint, int _showCount, const std::string& type);

    // ==== the hand that shows what to do (GameManager_Hand.cpp). Places by WorldToUIPosition.

    void ShowGuideHandAction(engine::Vec2 startPoint, engine::Vec2 endPoint);  // drags
    void ShowGuideHandAction(engine::Vec2 startPoint, float startScale);       // taps, unless it is busy
    void StopGuideHandAction();
    static bool b_guideHandDoing;

    // ==== the list of damage by role (UI_StatData.cpp)

    void BtnCallStatDataPannel();

    // ==== what units have in common

    static constexpr const char* typeEnemyDamage_Nor = "normal";  // an ordinary hit

    static constexpr engine::Colour blockColor{57 / 255.f, 135 / 255.f, 255 / 255.f};  // blocked hits
    static constexpr engine::Colour colorTalent{1, 0.627451f, 0.92156863f};

    static constexpr engine::Vec3 moveTo5000{5000, 0, 0};  // where things wait unseen
    static constexpr engine::Vec3 fixY{0, 1.5f, 0};        // from a unit's feet to where shots hit it

    // ==== what the scene sets

    engine::Ref<engine::Camera> mainCamera;  // the one that input and screen places count by
    engine::Ref<engine::Camera> battle_Go_Camera;
    // 1 boss show, 4 statistics. 0 and 3 hide behind the panel of a role.
    std::vector<engine::Ref<engine::Canvas>> mainCanvas;
    ObjectRef canvasTs_Hp;              // the canvas of bars and marks
    ObjectRef bloodBox, bloodBoxEnemy;  // and there: the bars of roles and of enemies
    ObjectRef box_tankLevelMark;        // marks over roles
    ObjectRef dragHeadBox;              // the handles of roles
    ObjectRef drageHeadIcon;            // follows the finger: child 0 lights up, child 1 is the portrait
    ObjectRef rangeMesh;                // the ring of a role's range
    ObjectRef btn_goNextXHBattle;       // starts a battle
    ObjectRef victoryPanel;
    ObjectRef upgradeTankPanel;
    engine::Ref<UI_TankAttShow> uI_TankAttShow;  // on it
    engine::Ref<UI_WaveTips> uI_WaveTip;
    std::vector<engine::Ref<SkillButton>> skillButtons;  // a role for a charge, and ice
    engine::Ref<UI_XunHuanShowOver> uI_XunHuanShowOver;
    ObjectRef ef_waveEffect_start, ef_waveEffect_end;

    // Templates.
    ObjectRef dragCach, lineImagePrefab;
    ObjectRef ts_myStarMark, ts_myLevelMark, ts_canMergeMark;
    ObjectRef hpSlider, hpSlider_My, hpSliderEnemySkill, relifeSlider;
    ObjectRef smear, ts_gamePoint, ts_flyingGold, statDataCach;

    ObjectRef t_warning;
    engine::AssetRef<engine::Sprite> im_warning_Boss, im_warning_GoldBox;
    ObjectRef point_gamePoint, point_GoldEndPoint;
    ObjectRef obj_guide_hand;

private:
    void OnCreated() override;
    void OnFrame() override;
    void OnPause(bool b_paused) override;

    // ---- the battle and its clock
    float _timeScaleUp = 0;
    static std::vector<engine::Ref<engine::Thing>> holders;
    engine::Routine CreatEnmeyIE(SummonedEnemies summoned);
    static int HuoJianGetAddedDamage();

    // ---- tapping, moving and merging
    void TouchTank_Update();
    void MergeMapcube(MapCube& from, MapCube& target);
    void ChangeMapcube(MapCube& from, MapCube& target);
    void ReplaceTank(MapCube& slot, int _newLine, int _battleStar);

    // ---- new roles
    bool CreatOnFreeSlot(int _tankLine, int _battleStar);
    engine::Ref<MapCube> GetEmptyMapcube(int _tankLine) const;
    static int _RandomBattleStar();
    engine::Routine CreatOneTankIE(engine::Ref<TankAI> tank, int _battleStar);
    void ShowBattleStarEffect(const TankAI& tank);

    // ---- the panel of one role
    bool b_upgradePannelOpen = false;
    void ShowCanvasesBehindPanel(bool b_show);
    void ShowRange();
    void SetUpgradePannel();

    // ---- targets
    BodyBox _cachedThreatTarget;
    int _lastPathThreatCalcFrame = -30;

    // ---- effects
    engine::RoutineHandle co_warning;
    engine::Ref<engine::AudioSource> saveTalkSource;  // a role is speaking
    engine::Routine MarkSmearIE(int _routeID, int _count);
    engine::Routine CallWarningIE(std::string des, float _life, int _aniType);
    engine::Routine FlyingActionIE(engine::Vec3 startPoint, int _showCount, std::string type);

    // ---- the hand
    engine::RoutineHandle co_guideHand;
    engine::Routine ShowGuideHandIE(engine::Vec2 startPoint, engine::Vec2 endPoint);
    engine::Routine ShowGuideHandClickIE(engine::Vec2 startPoint, float startScale);

    ObjectRef statDataPannelSave;  // once it was opened

    static const engine::Class<GameManager> listed;
};

// So many game seconds pass in one real second of a battle.
constexpr float playerSecond = GameManager::orginTimeScale;

}  // namespace MyGame
