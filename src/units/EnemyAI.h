#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "data/Enemies.h"
#include "data/Roles.h"
#include "engine/assets/Asset.h"
#include "engine/core/Component.h"
#include "units/BodyBox.h"

namespace engine {
class Animator;
class Controller;
class MeshRenderer;
class Slider;
template <class T>
class Class;
}  // namespace engine

namespace MyGame {

class TankAI;

using ObjectRef = engine::Ref<engine::Object>;
using Route = std::vector<ObjectRef>;  // the points that an enemy walks, first to last

// What an enemy is and goes through in one life. The next one begins with these values.
//
// Shares are 0.1 for 10 %. WL is physical, YS elemental. Times are game seconds.
struct EnemyLife {
    bool b_iamSunmon = false;  // called by another enemy: pays nothing and does not count for its wave
    bool b_iAmHide = true;     // not on the field
    bool b_iAmDead = false;    // or cannot be aimed at for another reason
    int _index = 0;            // the point of its route that it walks toward

    // ---- attributes
    float _hp = 0;
    float _allhp = 0;
    float _damageWL = 1;
    float _damageYS = 0;
    float _defenWL = 0;
    float _defenYS = 0;
    float _addDefenWL = 0;  // from buffs
    float _addDefenYS = 0;
    float _downDefenWL = 0;  // shares that debuffs take off
    float _downDefenYS = 0;
    float _defenWLPer = 0;  // shares taken off after the armour
    float _defenYSPer = 0;
    float _defenDianCiP = 0;  // resistances: electric, thermal
    float _defenReNengP = 0;
    float _offsetDefen = 0;  // share taken off every hit
    float _ratetime = 0;     // between two attacks
    float _upRatetimeP = 0;  // 0.5: they take half the time
    float _hitRate = 0;
    float _upHitRateP = 0;
    float _speed = 0;       // units per second, as it walks now
    float _saveSpeed = 0;   // and unhindered
    float _homeDamage = 0;  // what a lap costs the base

    // ---- what has befallen it: nothing sets these yet
    bool b_slowStart = false;  // slower, up to frozen or stunned
    bool b_freezStart = false;
    bool b_stunStart = false;
    float _timerslow = 0;
    float _slowDURATION = 0;
    bool b_flyStart = false;  // in the air
    float _timefly = 0;
    bool notMoveStart = false;  // rooted
    float _timerNotMove = 0;
    float _notMove_Duration = 0;
    bool b_burningStart = false;
    bool b_fushiStart = false;  // corroded
    bool b_bleedStart = false;
    bool b_du = false;              // poisoned
    bool b_lingGMarkStart = false;  // marked: hits on it are stronger
    float _upLingGMarkUpDmg = 0;    // by this share
    bool silent = false;            // uses no skills
    bool b_wudi = false;            // immune to all of this

    // ---- how it moves and fights
    bool stopMove = false;
    bool b_searchTank = true;      // follows whoever draws it; false once it has reached that role
    bool startToEnmPoint = false;  // on its way there
    bool startAttack = false;      // fights it
    float _timer = 0;              // since the last attack
    float _monsterSpeedUp = 0;     // share
    bool b_climoutDoing = false;
    bool moveForce = false;  // is pushed
    engine::Vec3 gotoPosition{0};
    float moveForceTime = 0;
    float moveForceMaxTime = 0;
    float _forceMoveSpeed = 0;

    // ---- its block shield swallows so many hits, and then breaks for good
    int _blockCount = 0;
    int _blockCountSave = 0;

    int paidPercent = 0;  // a boss pays for each percent of hit points that it loses
};

// An enemy on the field. It walks its route in laps and hurts the supply base at the end of each; a role that
// draws it makes it stop and fight.
//
// Enemies are used again. Whoever spawns one fills in the group "its spawn", calls ResetMe, puts it on a route and
// clears b_iAmHide. Some seconds after its death it goes back to the pool by itself.
class EnemyAI : public engine::Component, public EnemyLife {
public:
    // ==== its spawn (EnemyAI.cpp)

    int _level = 0;
    float _hpUp_frmWave = 0;  // shares that its wave adds
    float _defenUp_frmWave = 0;
    float _toHomeDamageUp_frmWave = 0;  // more damage to the base, by its wave
    float _level_toHomeDmage = 0;       // and by the level of the battle

    void ResetMe(int _dataLine);  // a new life as the enemy of that line

    Route waypoints;
    int _currentWaypointIndex() const { return _index; }
    void ClimboutGO();  // it comes down from above; nobody can aim at it meanwhile

    // Takes it off the field without death, reward or count.
    void ClearAndRemoveMe();

    int _dataLine = 0;
    EnemyDataClass receviedData;  // its row
    EnemyType enemyType{};
    bool thisIsBoss = false;
    bool b_isSuperBoss = false;              // never dies, and is no boss otherwise
    BodyBox MyBox() const { return myBox; }  // another one in each life, none once it is dead

    // ==== hits (EnemyAI_Damage.cpp)
    //
    // `type` only chooses how the number looks: "normal", "crit" or "skill". A role key of -1 credits nobody.

    void SetDamage(float _damage, const engine::Ref<TankAI>& tankAI, std::string_view type, bool b_OffText = false);
    void SetDamage_chKey(float _damage, int _chKey, bool b_OFFText, bool b_penetrateBlock);
    void SetCutHuJia_SetDamage(float _damage, ZhuDamage zhuDamage, int _chKey, bool b_penetrateBlock);  // by its armour
    void SetDamageFrmUserSkill(float _damage, int _enemyCount);  // shared by so many
    // Where they all end. The role, which may be none, gets the kill.
    void DamageMe(float _damage, int _chKey, const engine::Ref<TankAI>& tankAI, std::string_view type, bool b_OFFText,
                  bool b_penetrateBlock);

    static float GetCutHuJiaDmg(float _myDamage, float _enemyDefen);  // what armour leaves of a hit, at least 1
    float TrueDefen(bool b_WL) const;                                 // with all that changes it
    bool B_debuffDoing() const;

    // ==== roles that hold it up (EnemyAI_Attack.cpp)

    BodyBoxes listTank;                               // the role that has drawn it; empty while it is free
    void ToSearchTank() { b_searchTank = true; }      // it goes to that role
    void ResetGetPont();                              // gives back its place beside the role
    float GetDamage(const BodyBox& targetBox) const;  // what its shot does to a role

    // ==== walking (EnemyAI_Movement.cpp)

    void ApplyModelRotation(engine::Vec3 targetPosition);                           // turns to look there
    void Call_JituiAtk(engine::Object& towards, float _jituiStunTime, float _dis);  // is knocked back

    // ==== what its animations call

    void Fire();

    // ==== looks (EnemyAI_Display.cpp)

    ObjectRef model;
    ObjectRef hpPosition;          // carries its bar and lasting effects; on while it lives
    ObjectRef hitPosition;         // what shots aim at
    ObjectRef bulletStartPositon;  // its muzzle

    // Effects by their names, "Effect/EF_hit_shell", at a point, or below an object and moving with it. A life
    // of 99 lasts until the enemy goes.
    ObjectRef CreatEffect(std::string_view path, float _life, engine::Vec3 V3);
    ObjectRef CreatEffect(std::string_view path, float _life, engine::Object& parent);
    ObjectRef CreatEffect(const ObjectRef& obj, float _life, engine::Object& parent);

    void ChangeColor(std::string_view name);  // "hit" flashes; "slow", "ice", "burning" ... stay

    // ==== skills and debuffs: the places where they begin and end. Nothing happens there yet.

    void GetSkill(int) {}                // loads a line of DataEnemySkill
    void AutoSkill() {}                  // charges and casts
    void HaloUpdate() {}                 // reaches those around it
    void LessHpSkill() {}                // it was hit and lives
    void DeadSkill() {}                  // it has died
    void TriggerSkillNoAction() {}       // a skill instead of a blow, for a model without a clip for it
    void TriggerSkill() {}               // that clip: the skill takes effect
    void SkillAniEnd() {}                // and is over
    void SetSlow(float, float, bool) {}  // speed factor, seconds, whether it freezes

private:
    void OnCreated() override;
    void OnStep() override;
    void OnFrame() override;

    // ---- life
    BodyBox myBox;
    engine::Vec3 myBoxCenter{0};
    engine::Vec3 myBoxSize{0};
    float _cutDamage = 0;  // share taken off its defences

    void SetAttributes();
    void BossShow();
    void LeaveField();
    void ReturnToPool();

    // ---- walking
    engine::Quat heading = engine::noTurn;
    bool b_turning = false;
    void TurnModel();
    void Move();
    void NextPoint();
    void BossMoveSpeedSet();
    void ToMove();
    void ResumeWalk();
    void ClearMyAction();
    void MoveToPositionUpdate();
    void DeBuff_SlowStun();
    void DeBuff_Fly();
    void Debuff_DoNotMove();
    bool IsHelpless() const { return b_freezStart || b_stunStart || moveForce || b_flyStart; }

    // ---- fighting
    ObjectRef bullet;                      // template of its shots
    ObjectRef enmyPointTsSave;             // the place beside a role that it has taken
    engine::Vec3 enmyPointVector3Save{0};  // where that was
    float _skillPercent = 0;               // how often it uses a skill instead of a blow
    bool b_offOptimizeObj = false;         // its model has a clip for that

    TankAI* Taunter() const;
    void FollowTaunter();
    void LetGo();
    void MoveToTraget(TankAI& target);
    ObjectRef FreePointBeside(const TankAI& target) const;
    void TakePoint(engine::Object& point);
    float AttackPace() const;
    void RateTimeToAttack();
    void Atk();
    void CheckHaveAtkTarget();

    // ---- death
    engine::AssetRef<engine::Controller> changeAnimator;  // how it moves once its block shield is broken
    engine::AssetRef<engine::Controller> saveOriginAni;
    ObjectRef changeScaleZero;  // the shield

    void BlockMinus(const engine::Ref<TankAI>& tankAI);
    void BossGetDamageGold();
    void Dead(const engine::Ref<TankAI>& tankAI);
    void GetGold();
    void GetGoldAction(int _count);
    void SetBossDead();
    void DeadAction(const engine::Ref<TankAI>& tankAI);

    // ---- looks
    struct KeptEffect {
        ObjectRef object;
        int spawnNumber;  // another one once somebody else shows it
    };
    std::vector<KeptEffect> effectPool;  // goes with the enemy
    engine::Ref<engine::Animator> animator;
    std::vector<engine::Ref<engine::MeshRenderer>> meshRenderers;
    ObjectRef shadow;
    ObjectRef atkEffect;
    ObjectRef deadAudio, atkAudio, skillAudio, awakeAudio;
    engine::Ref<engine::Slider> hpSlider;     // none: it is dead, or not there yet
    engine::Ref<engine::Slider> whiteSlider;  // falls behind it slowly
    double barUntil = 0;                      // game time at which the bar hides
    double flashUntil = 0;                    // and at which the flash of a hit ends; 0: none

    void SetTrigger(const char* trigger);
    void PlayAudio(const ObjectRef& audio);
    void CreatHpSlider();
    void UpdateBar();
    void ShowHpSlider();
    void ShowBlockSlider();
    void DeadSetHpSlider();
    void SetBodyColour(engine::Colour colour);
    void RestColor();
    void SetTint(engine::Colour colour, float share);
    void RestColorText();
    void PlayHitName(std::string_view type, float _damage);
    ObjectRef Keep(const ObjectRef& effect, float _life);
    void ReturnEffects();
    void ShowAtkEffect();

    static const engine::Class<EnemyAI> listed;
};

}  // namespace MyGame
