#pragma once
#include <map>
#include <string>
#include <vector>

#include "battle/field/Route.h"
#include "engine/Names.h"
#include "engine/core/Asset.h"
#include "engine/core/Component.h"
#include "units/BodyBox.h"
#include "units/Hit.h"

namespace MyGame {

class EnemyAI;
class MapCube;
class Mine;
class RobotAI;
class SkillButton;
class TankAI;
class TankStatus;
class UI_TankAttShow;
class UI_Warning;
class UI_WaveTips;
class UI_XunHuanShowOver;

enum class ZhuDamage : int;

enum class UnitSide { roles, enemies };

// The canvases of the battle view, as GameManager::mainCanvas lists them.
enum class BattleCanvas { controls, signals, marks, top, panels };

// The look of the banner. A boss stops the music.
enum class Warning { boss, goldBox, textOnly, bossWithMusic };

enum class DragPhase { none, dragging, dropped };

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
// While the battle is shown, 2.3 game seconds pass in a real second. The tables count real seconds, the code
// game seconds.
class GameManager : public engine::Component {
public:
    static engine::Ref<GameManager> gameManager;

    // ==== the battle and its clock (GameManager.cpp)

    void Init();
    void DropLastBattle();       // pays its waves and ends what it has left under way, before the next one begins
    void ClosePanelsOfPlayer();  // what the player has opened over the field, or has in hand

    static bool b_init;         // a battle is set up and not over
    static bool b_startBattle;  // enemies may come
    static int _victoryID;      // 0: the battle runs, 1: it is over

    static constexpr float orginTimeScale = 2.3f;
    static constexpr float realPerGame = 0.43478262f;  // real seconds in a game second
    static float _saveTimeScale;                       // what panels set again after a pause
    void RefreshGameSpeed();                           // the battle's clock, with what was added to it
    void UpGameSpeed(float _up);
    void RebackGameSpeed();
    void GMSetGameSpeed(float timeScale);  // for a tester's slider

    static constexpr engine::Wait wait1Real{engine::Wait::game, orginTimeScale};
    static constexpr engine::Wait wait2{engine::Wait::game, 2};
    static constexpr engine::Wait waitReal015f{engine::Wait::real, 0.05f};  // despite its name

    void TimeStop();  // the application goes to the background: the settings wait for the player's return
    void BtnCancelPause() { ReleaseAll(); }

    // Units and waves stand still while anybody holds the battle: a pick, a banner, the pause. This alone
    // writes SaveManager::gamePause during a battle.
    static void HoldBattle(const engine::Thing& holder);
    void HoldForPick(const engine::Thing& pick);  // its cards lie above what the player does on the field
    static void ReleaseBattle(const engine::Thing& holder);
    static void ReleaseAll();

    // Ends the battle, whatever the cause: sends the result and shows it.
    void VictorySet();
    void AllTankDown();  // takes every role off the field
    void ClearGround();  // takes away what roles have left there: robots, mines, fires and the like
    void ResetSkillButtonsCoolTime();

    // In game seconds.
    void CameraDOFieldViewToBattle(float _duration);
    void CameraDOFieldViewToLobby(float _duration);
    bool cameraStartAniOver = false;  // the player may move the camera; never so far

    // ==== who is there

    static std::vector<engine::Ref<TankAI>> list_inBattleTanks;  // on a slot and alive, summoned ones too
    std::vector<engine::Ref<MapCube>> mapCubeList;               // their slots
    // All that came since the field was last cleared. The dead stay in it: skip who is dead or hidden.
    std::vector<engine::Ref<EnemyAI>> allEnemys;
    static std::map<int, int> dic_enmInsID_routeID;  // id of an enemy's object to the number of its route
    std::vector<ObjectRef> list_creatMine;           // laid mines
    std::vector<engine::Ref<TankAI>> chuNuTanks;     // roles with the halo of fury

    void CreatEnmey(const SummonedEnemies& summoned);

    // ==== what roles call (GameManager_Summons.cpp)

    // Both raise the damage by a factor. None when the model is missing.
    static engine::Ref<RobotAI> CreatSkeleton(float _damage, float _up, const TankAI& tankAI);
    static engine::Ref<RobotAI> CreatRobotRocket(float _damage, float _up, const TankAI& tankAI);
    static bool b_allHuojianDanmuUp;  // the rocket role lends all rockets some of its strength

    // Somewhere on the ground near the role, which then fills it; none when no spot is free.
    engine::Ref<Mine> SetMine(const std::string& modelPath, const TankAI& tankAI);
    void AddMineToDic(const ObjectRef& mine);
    void MinusMineToDic(const ObjectRef& mine);

    // A hit through the armour, game seconds later, also when its role has gone by then. The effect may be "".
    void HitInputEnemy(const BodyBoxes& targets, float _damage, ZhuDamage zhuDamage, float _delay, int _chKey,
                       const std::string& effectName);

    // ==== what counts for every role of this battle

    static std::map<std::string, float> dic_foreverAtt_Float;  // shares by attribute, "damage", "hpUP" ...
    void ResetForeverAtt(bool b_frmAwake);
    void TankAttReset(int _chKey);                           // the roles of this line take their attributes anew
    void AllTankAttReset();                                  // all roles do, after something has grown in the lobby
    void AllTaknRangeUpBossTime();                           // a boss has come
    static constexpr const char* BossTimeUP = "BossTimeUP";  // the name of that buff

    static int _techATK;  // what the lord's technology adds
    static float _techRange, _techRate, _techCrit;

    // Nothing raises these yet.
    static constexpr float _allTankDamageUp = 0, _allTankOffsetDefenUp = 0, _frmAutoBattleAtkUp = 0;

    static constexpr float _tauntRange = 12;
    static constexpr float _tauntMaxRange = 20;

    // ==== tapping, moving and merging roles (GameManager_Drag.cpp)

    engine::Ref<MapCube> touchMapCube;  // the slot under a dragged role, or whose role was tapped last

    // A handle reports its drag here; each frame the field tests the slot under the finger, and settles a drop.
    static DragPhase _receviedStarDrag;
    engine::Ref<TankStatus> receviedButton;  // of the dragged role
    engine::Vec2 touchPosition{0};           // on the screen
    bool b_canNotPlace = true;               // no slot is there, or none for this role
    void PlceOverOtherSet();                 // the drag is over

    static bool B_CanPlace(const TankAI& tank, const MapCube& slot);

    // The role was dropped there: it moves, changes places or merges, as the player can pay for. One that is out of
    // the fight takes an empty slot for free. Else the player is told what stands in the way.
    void PlaceTank(MapCube& targetMapCube, TankStatus& tankBtn);

    static constexpr int maxBattleStar = 5;
    static bool B_CanMerge(const TankAI& tank, const TankAI& other);  // when the first is dropped onto the other
    static bool B_IsMergeable(const TankAI& tank);                    // worth a hint

    // ==== new roles (GameManager_Creation.cpp)

    // A role of the player's team, but not this one and none that belongs to the ground; -1 when there is none. One
    // with a free slot if it has to have room, as long as any has.
    int _GetRandomRoleKeyFrmTeam(int _outKey, bool b_withRoom = false) const;
    static bool B_HasRoom();  // for any role of the team

    // Without a slot the role comes to the first free one; false when there is none, as the player was told.
    bool CreatNewRoleToPlace(int _tankLine, const engine::Ref<MapCube>& targetMapcube = nullptr);
    bool CreatNew2StarRoleToPlace(int _tankLine, const engine::Ref<MapCube>& targetMapcube = nullptr);
    bool CreatOneTank(int _tankLine, MapCube& slot, int _battleStar);  // false: it has no model
    void CreatGroundTank() {}                                          // battles begin without roles on the ground

    // Lends a role that the player does not own its weapon. Never replaces one.
    static void SetSnapWeaponData(int _weaLine, int chKey, float _level, float _upDamage);
    static int GetChKeyLevel(int chKey);  // in the lobby; 1 for one that is not owned

    void CallTankLevelUpEffect(int _chKey);
    int InBattleTankCount() const;

    // ==== the panel of one role, marks over all (GameManager_Upgrade.cpp)

    void ShowUpgradePanel();  // for the role on `touchMapCube`
    void CloseUpgradePannel();
    bool B_UpgradePannelIsOpen() const { return b_upgradePannelOpen; }
    void BtnChangeRandomRole();                            // another role of the same star takes its place
    void RefreshChangeRandomRoleBtn();                     // its price
    void CloseRangeMesh();                                 // the ring of a role's range
    static constexpr engine::Vec3 rangeV2Fix{0, 1.5f, 0};  // it floats above the slot
    static constexpr engine::Vec3 V3_8000{8000, 0, 0};     // and is put away here

    void ShowAllRoleCanMergeMark();
    static int CanMergeCount();  // so many roles bear that mark
    void ShowAllRoleLevelMark();
    void HideAllRoleLevelMark();

    // ==== questions about targets and positions (GameManager_Queries.cpp)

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
    static float GetPathRemainingDistance(const EnemyAI& enemy);

    static BodyBoxes GetRangeTarget(engine::Vec3 my, float _range, UnitSide type);
    static BodyBoxes GetRangeTarget(const engine::Object& my, float _range, UnitSide type)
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

    // The position on the canvas that carries hit-point bars and marks.
    engine::Vec2 WorldToUIPosition(engine::Vec3 worldPoint) const;

    static float GetRateTime(const TankAI& tankAI);  // real seconds between two attacks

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

    void CallWarning(const std::string& des, float _life, Warning _aniType);

    void CallTankAudio(int _chKey);  // a role of this line says something
    void MarkSmear(int _routeID);    // shows the way that enemies will take
    // Icons fly from a killed enemy to the counter; "gamePoint" for summon points.
    void FlyingAction(engine::Vec3 startPoint, int _showCount, const std::string& type);

    // ==== the hand that shows what to do (GameManager_Hand.cpp). Positions by WorldToUIPosition.

    void ShowGuideHandAction(engine::Vec2 startPoint, engine::Vec2 endPoint);  // drags
    void ShowGuideHandAction(engine::Vec2 startPoint, float startScale);       // taps, unless it is busy
    void StopGuideHandAction();
    void ForceResetGuideHand(engine::Vec2 startPosition);  // at rest there, and hidden
    static bool b_guideHandDoing;

    // A second hand, which marks a position in the world of its canvas until it is stopped.
    void ShowGuideHandActionClickTo(engine::Vec2 pos, bool b_normal);
    void StopGuideHandActionClickTo();

    // Lights a button or a toggle up until the player has used it.
    void ShowGuideLight(engine::Object& targetBtn, bool b_isToggle);

    // ==== the list of damage by role (UI_StatData.cpp)

    void BtnCallStatDataPannel();

    // ==== what units have in common

    static constexpr HitType typeEnemyDamage_Nor = HitType::normal;  // an ordinary hit

    // What befalls enemies. EnemyAI::ChangeColor has a colour for each.
    static constexpr const char* SlowBuffName = "slow";
    static constexpr const char* IceBuffName = "ice";
    static constexpr const char* BurningBuffName = "burning";
    static constexpr const char* StunBuffName = "stun";
    static constexpr const char* FushiBuffName = "fushi";  // corrosion
    static constexpr const char* DuBuffName = "du";        // poison
    static constexpr const char* BleedBuffName = "bleed";
    static constexpr const char* HitName = "hit";

    static constexpr engine::Colour blockColor{57 / 255.f, 135 / 255.f, 255 / 255.f};  // blocked hits
    static constexpr engine::Colour colorTalent{1, 0.627451f, 0.92156863f};

    static constexpr engine::Vec3 moveTo5000{5000, 0, 0};  // where things wait unseen
    static constexpr engine::Vec3 fixY{0, 1.5f, 0};        // from a unit's feet to where shots hit it

    // ==== what the scene sets

    engine::Ref<engine::Camera> mainCamera;  // the one that input and screen positions count by
    engine::Ref<engine::Camera> battle_Go_Camera;
    std::vector<engine::Ref<engine::Canvas>> mainCanvas;
    engine::Canvas& MainCanvas(BattleCanvas which) const;
    ObjectRef canvasTs_Hp;                                 // the canvas of bars and marks
    ObjectRef bloodBox, bloodBoxEnemy;                     // and there: the bars of roles and of enemies
    ObjectRef box_tankLevelMark;                           // marks over roles
    ObjectRef dragHeadBox;                                 // the handles of roles
    ObjectRef drageHeadIcon;                               // follows the finger
    engine::Ref<engine::Image> im_dragLight, im_dragHead;  // on it
    ObjectRef rangeMesh;                                   // the ring of a role's range
    ObjectRef btn_goNextXHBattle;                          // starts a battle
    ObjectRef victoryPanel;
    ObjectRef upgradeTankPanel;
    engine::Ref<UI_TankAttShow> uI_TankAttShow;  // on it
    engine::Ref<UI_WaveTips> uI_WaveTip;
    std::vector<engine::Ref<SkillButton>> skillButtons;  // a role for a charge, and ice
    engine::Ref<UI_XunHuanShowOver> uI_XunHuanShowOver;
    ObjectRef ef_waveEffect_start, ef_waveEffect_end;

    // Templates.
    ObjectRef tankHeadButton, dragCach, lineImagePrefab;
    ObjectRef ts_myStarMark, ts_myLevelMark, ts_canMergeMark;
    ObjectRef hpSlider, hpSlider_My, hpSliderEnemySkill, relifeSlider;
    ObjectRef smear, ts_gamePoint, ts_flyingGold, statDataCach;

    engine::Ref<UI_Warning> t_warning;
    engine::AssetRef<engine::Sprite> im_warning_Boss, im_warning_GoldBox;
    ObjectRef point_gamePoint, point_GoldEndPoint;
    ObjectRef obj_guide_hand, obj_guide_handClick;
    engine::Ref<engine::Image> im_guideHand;  // of the first
    engine::Ref<engine::Button> nowLight;

private:
    void OnCreated() override;
    void OnFrame() override;
    void OnPause(bool b_paused) override;
    void OnFocus(bool b_focused) override;

    // ---- the battle and its clock
    float _timeScaleUp = 0;
    static std::vector<engine::Ref<engine::Thing>> holders;
    void InitSet_1();
    static void GetTechnology();
    void InitSet_2();
    void InitSet_Start();
    void AwkSetMainCamera();
    void CloseAllOfBattle();
    void CloseBoards();
    engine::Routine VictoryDealayIE();
    void ActiveVictoryPannel();
    engine::Routine CreatEnmeyIE(SummonedEnemies summoned);

    // ---- what roles call
    std::vector<engine::Ref<RobotAI>> robots;  // all that have ever left the pool
    static engine::Ref<RobotAI> SpawnRobot(const std::string& name, const TankAI& tankAI);
    static int HuoJianGetAddedDamage();
    void RemoveAllMine();

    // ---- tapping, moving and merging
    void DragTank_Update();
    void TouchTank_Update();
    engine::Ref<MapCube> SlotAt(engine::Vec2 screenPoint) const;  // a role stands for its slot
    bool B_NotPlace() const;
    static void Refuse(const std::string& reason);
    static void ReplaceMapcube(TankStatus& tankStatus, MapCube& targetMapCube);
    void MergeMapcube(TankStatus& tankStatus, MapCube& targetMapCube);
    void ChangeMapcube(TankStatus& tankStatus, MapCube& target);
    void MergeMapcubeOVERIE(MapCube& slot, int _newLine, int _newBattleStar);

    // ---- new roles
    engine::Ref<MapCube> GetEmptyMapcube(int _tankLine) const;
    void TeachChangeRole() const;
    static int _RandomBattleStar();
    engine::Ref<TankStatus> CreatBattleHead(int chKey);
    static bool CreatDestroyTank(TankStatus& tankButton, MapCube& slot);
    engine::Routine CreatOneTankIE(engine::Ref<TankStatus> tankButton, int _newBattleStar);
    void CreatBackTank(TankStatus& tankButton);
    void CallRoleBattleStarEffect(const TankAI& tank);

    // ---- the panel of one role
    bool b_upgradePannelOpen = false;
    void ShowCanvasesBehindPanel(bool b_show);
    void ShowRange();
    void RangeMeshMoveOut();
    void SetUpgradePannel();

    // ---- targets
    BodyBox _cachedThreatTarget;
    int _lastPathThreatCalcFrame = -30;

    // ---- effects
    engine::RoutineHandle co_warning;
    engine::Ref<engine::AudioSource> saveTalkSource;  // a role is speaking
    engine::Routine MarkSmearIE(int _routeID, int _count);
    void MarkSmearCreat(int _routeID);
    engine::Routine CallWarningIE(std::string des, float _life, Warning _aniType);
    engine::Routine FlyingActionIE(engine::Vec3 startPoint, int _showCount, std::string type);

    // ---- the hand
    engine::RoutineHandle co_guideHand;
    engine::Routine ShowGuideHandIE_Enhanced(engine::Vec2 startPoint, engine::Vec2 endPoint);
    engine::Routine ShowGuideHandClickIE_Simple(engine::Vec2 startPoint, float startScale);

    ObjectRef statDataPannelSave;  // once it was opened

    static const engine::Class<GameManager> listed;
};

// So many game seconds pass in one real second of a battle.
constexpr float realSecond = GameManager::orginTimeScale;

}  // namespace MyGame
