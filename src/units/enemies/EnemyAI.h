#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "battle/field/Route.h"
#include "engine/Names.h"
#include "engine/animation/Tween.h"
#include "engine/core/Asset.h"
#include "engine/core/Component.h"
#include "engine/core/Event.h"
#include "units/BodyBox.h"
#include "units/Hit.h"

namespace MyGame {

class TankAI;
enum class EnemyType : int;
enum class ZhuDamage : int;
struct EnemyDataClass;
struct PassiveSkillDataClass;
struct PlagueKind;

enum class RunMode { Ground, Fly, LongGround };
enum class Wound { bleeding, poison };

// A change that ends by itself. One of each name at a time.
struct TimedChange {
    engine::Name name;
    float left = 0;
    std::function<void()> end;  // puts back what it changed
    engine::Name key;           // a further name that it keeps taken
};

// What comes over an enemy again and again, such as fire.
struct Plague {
    const PlagueKind* kind = nullptr;
    float damage = 0;      // each time
    float lastDamage = 0;  // when it ends
    int _chKey = -1;       // the role that gets the credit
    float value = 0;       // what else it changes, as its kind says
    int most = 0;          // it comes so often
    int done = 0;          // and has come so often
    float wait = 0;        // until the next time
    ObjectRef effect;      // shown meanwhile
};

// What an enemy is and goes through in one life. The next one begins with these values.
//
// Shares are 0.1 for 10 %. WL is physical, YS elemental. Times are game seconds.
struct EnemyLife {
    bool b_iamSunmon = false;  // called by another enemy: pays nothing and does not count for its wave
    bool b_iAmHide = true;     // not on the field
    bool b_iAmDead = false;    // or cannot be aimed at for another reason
    int _index = 0;            // the point of its route that it walks toward

    // ---- what each step asks, side by side so that a crowd fits the near cache
    float _hp = 0;
    float _speed = 0;           // units per second, as it walks now
    float _monsterSpeedUp = 0;  // share
    bool stopMove = false;
    bool startAttack = false;  // fights the role that holds it up
    bool moveForce = false;    // is pushed
    bool b_slowStart = false;  // slower, up to frozen or stunned
    bool b_freezStart = false;
    bool b_stunStart = false;
    bool b_held = false;        // cannot leave its place: stunned, or in a net
    bool b_flyStart = false;    // in the air
    bool notMoveStart = false;  // rooted
    bool b_casting = false;
    bool silent = false;  // uses no skills
    bool haveHalo = false;
    float _triggerTime = 0;  // its skill charges so long,
    float _autoTime = 0;     // and has charged so long
    std::vector<Plague> plagues;
    std::vector<TimedChange> deBuffList;  // what else has changed for a while, good or bad

    // ---- attributes
    float _allhp = 0;
    ZhuDamage zhuDamage{};  // the kind that its shots deal
    float _damageWL = 1;
    float _damageYS = 0;
    float _saveDamageWL = 1;  // without what changes it for a while:
    float _saveDamageYS = 0;
    float _upDamageP = 0;        // a roar, in shares of that
    float _downDamageHaloP = 0;  // a weakening halo, likewise
    float _downDamageP = 0;      // a debuff, off what is left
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
    float _defenFushiP = 0;  // corrosion, burning
    float _defenBurningP = 0;
    float _defenCritP = 0;   // off the chance of critical hits on it
    float _defenSlowP = 0;   // from 1 on nothing slows or holds it; from 100 on only stuns fail
    float _hpRecover = 0;    // a buff raises it, but no enemy regenerates
    float _offsetDefen = 0;  // share taken off every hit
    float _ratetime = 0;     // between two attacks
    float _upRatetimeP = 0;  // 0.5: they take half the time
    float _hitRate = 0;
    float _upHitRateP = 0;
    float _saveSpeed = 0;   // as it walks unhindered
    float _upSpeedP = 0;    // share that a halo adds
    float _slowTo = 1;      // share that is left when something slows it
    float _homeDamage = 0;  // what a lap costs the base

    // ---- what has befallen it
    float _timerslow = 0;
    float _slowDURATION = 0;
    ObjectRef stunEffectObject;
    float _timefly = 0;
    float _timerNotMove = 0;
    float _notMove_Duration = 0;

    bool b_burningStart = false;
    bool b_fushiStart = false;  // corroded
    bool b_bleedStart = false;
    bool b_du = false;              // poisoned
    bool b_lingGMarkStart = false;  // marked: hits on it are stronger
    float _upLingGMarkUpDmg = 0;    // by this share
    float debuff_downHeal = 0;      // shares off what heals it
    float debuff_downHealFrmDu = 0;

    float _kaiTYJDamage = 0;         // of the mark that waits to blow up
    float _freezLianHuanBaoDMG = 0;  // hurts the others when it thaws

    // ---- its skills: lines of DataEnemySkill, none for what it cannot do. They count real seconds.
    std::vector<const PassiveSkillDataClass*> halos;
    ObjectRef haloEffect;
    float _timhalo = 0.45f;  // since they last reached out
    const PassiveSkillDataClass* triggerSkill = nullptr;
    bool b_wudi = false;  // a boss that casts: nothing befalls it
    const PassiveSkillDataClass* minHpSkill = nullptr;
    const PassiveSkillDataClass* deadSkill = nullptr;
    bool buffKuangHuaTrue = false;  // no roar makes it stronger

    // ---- how it moves and fights
    RunMode runMode = RunMode::Ground;
    bool b_searchTank = true;      // follows whoever draws it; false once it has reached that role
    bool startToEnmPoint = false;  // on its way there
    float _timer = 0;              // since the last attack
    bool b_climoutDoing = false;
    engine::Vec3 gotoPosition{0};
    float moveForceTime = 0;
    float moveForceMaxTime = 0;
    float _forceMoveSpeed = 0;

    // ---- its block shield swallows so many hits, and then breaks for good
    int _blockCount = 0;
    int _blockCountSave = 0;

    float _checkLife = 0;  // a third of the time that it has lived, if that is asked for
    int paidPercent = 0;   // a boss pays for each percent of hit points that it loses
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
    bool b_needCheckLifeTime = false;   // the first of its group: it tells when it falls soon

    void ResetMe(int _dataLine);  // a new life as the enemy of that line

    Route waypoints;
    int _currentWaypointIndex() const { return _index; }
    int _remainDistanceIndex() const { return int(waypoints.size()) - 1 - _index; }  // points after that one
    void ClimboutGO();  // it comes down from above; nobody can aim at it meanwhile

    // Takes it off the field without death, reward or count.
    void ClearAndRemoveMe();

    bool IsInBattle() const { return !b_iAmHide && !b_iAmDead; }  // on the field, and can be aimed at

    int _dataLine = 0;
    EnemyType enemyType{};
    bool thisIsBoss = false;
    bool b_isSuperBoss = false;  // never dies, and is no boss otherwise
    float BaseHomeDamage() const { return thisIsBoss || b_isSuperBoss ? 10 : 1; }  // of a lap, before its spawn adds
    BodyBox MyBox() const { return myBox; }  // another one in each life, none once it is dead

    // ==== hits (EnemyAI_Damage.cpp)
    //
    // The first four only put a Hit together. A role key of -1 credits nobody.

    void SetDamage(float _damage, const engine::Ref<TankAI>& tankAI, HitType type, bool b_OffText = false);
    void SetDamage_chKey(float _damage, int _chKey, bool b_OFFText, bool b_penetrateBlock);
    void SetCutHuJia_SetDamage(float _damage, ZhuDamage zhuDamage, int _chKey, bool b_penetrateBlock);  // by its armour
    void SetDamageFrmUserSkill(float _damage, int _enemyCount);  // shared by so many
    void DamageMe(const Hit& hit);

    static float GetCutHuJiaDmg(float _myDamage, float _enemyDefen);  // what armour leaves of a hit, at least 1
    float TrueDefen(bool b_WL);                                       // with all that changes it
    bool B_debuffDoing() const;

    // ==== roles that hold it up (EnemyAI_Attack.cpp)

    BodyBoxes listTank;                               // the role that has drawn it; empty while it is free
    void ToSearchTank() { b_searchTank = true; }      // it goes to that role
    void ResetGetPont();                              // gives back its point beside the role
    float GetDamage(const BodyBox& targetBox) const;  // what its shot does to a role
    float GetAllDamage() const;                       // and before the role's armour
    void SetTargetAndShoot();
    void CheckHaveAtkTarget();  // after something has stopped it: back to its fight, or on along the route
    int atkID = 1;              // any other: the blow of its attack fires nothing

    // ==== walking (EnemyAI_Movement.cpp)

    static engine::Callback<const EnemyAI&> Action_LapEnds;  // it is about to hurt the base

    void ApplyModelRotation(engine::Vec3 targetPosition);                           // turns to look there
    void Call_JituiAtk(engine::Object& towards, float _jituiStunTime, float _dis);  // is knocked back
    // It is pushed toward that point, at that speed, for so long at most.
    void MoveToPosition(engine::Vec3 goal, float seconds, float speed);
    // Without a role to hold it up it walks on in the next step.
    void ToStop() { stopMove = true; }
    void StopMoveAndAtk();
    bool HaveStopDeBuff() const { return b_freezStart || b_stunStart || moveForce || b_flyStart; }

    // ==== what its animations call

    void Fire();
    void TriggerSkill();  // its skill takes effect
    void SkillAniEnd();   // and is over

    // ==== skills (EnemyAI_Skills.cpp)

    void TriggerSkillNoAction();  // at once, without its clip
    void BossWudiToTrue();        // nothing befalls a boss from now on
    void BossWudiToFalse();

    // What other enemies give it. Real seconds; while one runs, another does nothing.
    void Call_Buff_SpeedUp(float _per, float _duration);
    void Call_Buff_OffsetDefen(float _per, float _duration);
    void Buff_HpRecoverUp(float _vlue, float _duration);

    // ==== looks (EnemyAI_Display.cpp)

    ObjectRef model;
    ObjectRef hpPosition;          // carries its bar and lasting effects; on while it lives
    ObjectRef hitPosition;         // what shots aim at
    ObjectRef bulletStartPositon;  // its muzzle

    // Effects by their names, "Effect/EF_hit_shell", at a point, or below an object and moving with it. A life
    // of 99 lasts until the enemy goes. What is not saved stays for its life, also when the enemy goes.
    ObjectRef CreatEffect(std::string_view path, float _life, engine::Vec3 V3, bool noSave = false);
    ObjectRef CreatEffect(std::string_view path, float _life, engine::Object& parent, bool noSave = false);
    ObjectRef CreatEffect(const ObjectRef& obj, float _life, engine::Object& parent);

    void ChangeColor(std::string_view name);                     // GameManager::HitName flashes, others stay
    void ApplyBuffColor(engine::Colour buffTexture, float mix);  // any other tint

    // ==== what slows, holds and moves it (EnemyAI_Holds.cpp)
    //
    // Bosses bear this and most of the debuffs half as long, and not at all while they cast a skill.

    // It goes at this share of its speed. 0 stuns it, 0.02 is a net, 0.03 a hold; b_freez freezes it.
    void SetSlow(float slowPersent, float _inputSlowDuration, bool b_freez);
    void Call_Debuff_DoNotMove(float _duration);  // rooted: it fights on
    void SetFlying();                             // up into the air
    void Call_DeBuff_EnemyRoundPush(const ObjectRef& _target, float _inpushDistance, float _inpushDuration);  // away
    void Call_DeBuff_ChuanSong();             // back to the start of its route
    void Call_DeBuff_BuSha(float _duration);  // a net, in place of whatever slows or holds it

    // ==== debuffs (EnemyAI_Debuffs.cpp)
    //
    // A role key of -1 credits nobody.

    // These come every real second. While one runs, another of its kind makes it last, and a stronger one goes on in
    // its place.
    void Call_DeBuff_Burning(float _burningDamage, float _duration, float _burning_boomDmg, int _chKey);
    void Call_DeBuff_Corrosion(float _corPer, float _maxDamage, float _duration, int _chKey);  // of its hit points
    // Each tick hurts for the share _per of _tankDamage.
    void Call_DeBuff_DU(float _per, float _duration, float _tankDamage, Wound _typeID, int _chKey, float _downHeal);
    void Call_DeBuff_LingGuang(float _uplingGMarkDeEnmP, float _duration);  // hits on it are stronger
    void Call_DeBuff_DownHeal(float _per, float _duration);
    void Call_DeBuff_TimeSetDamage(float _damage, float _duration, int _chKey);  // any number at once

    // Shares off its attack, its defences and its aim. While one of that type runs, another does nothing.
    void Call_DeBuff_DownDamage(float _downPer, float _duration);
    void Call_DeBuff_DownDefenWL(float _downPer, float _duration, engine::Name type);
    void Call_DeBuff_DownDefenYS(float _downPer, float _duration, engine::Name type);
    void Call_DeBuff_LoseEye(float _downPer, float _duration);
    // Off its resistances. The latest one counts.
    void Call_DeBuff_DownDefenFuShiP(float _downPer, float _duration, engine::Name type);
    void Call_DeBuff_DownDefenBurningP(float _downPer, float _duration, engine::Name type);

    void Call_DeBuff_Silent(float _duration);
    void DeBuffHalo_DownDamage_ON(float _downPer);  // as long as it stands in a weakening halo
    void DeBuffHalo_DownDamage_OFF();
    void Call_DeBuff_KaiTangYJ(float _damage, float _duration);  // a mark that blows up once something holds it
    // Ice that hurts the others when it thaws.
    void Call_Debuff_LianHuanBaoSet(float damage) { _freezLianHuanBaoDMG = damage; }
    void CheckLianHuanShuangBao(int _chKey);  // it does so now, if it is frozen

    // Finishes it off, the likelier the weaker it is; 100 is certain. Bosses are only hurt.
    void DeBuff_Thunder(float _float, float _tankAllDamage, const engine::Ref<TankAI>& tankAI);
    void BoomMe(float _damage, float _range, std::string_view effectPath);  // hurts it and all around it

    const EnemyDataClass* receviedData = nullptr;  // its row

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
    void GoBossMusic();
    void LeaveField();
    void MoveOutBoxColider();
    void StopMyAllCoroutine();
    void ClearPoolManagerPool();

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
    void ClimboutOver();
    void DelayStun(float delayTime, float _stunTime);
    bool IsHelpless() const { return HaveStopDeBuff() || b_held || b_casting; }

    // ---- fighting
    ObjectRef bullet;                      // template of its shots
    ObjectRef enmyPointTsSave;             // the point beside a role that it has taken
    engine::Vec3 enmyPointVector3Save{0};  // where that was
    float _skillPercent = 0;               // how often it uses a skill instead of a blow
    bool b_offOptimizeObj = false;         // its model has a clip for that
    bool logdisAtkPlaceTank = false;       // it leaves the role after one shot
    bool b_bornToLeave = false;            // as its template has that

    TankAI* Taunter() const;
    void FollowTaunter();
    void TauntEffectToMe();
    void LetGo();
    void MoveToTraget(TankAI& target);
    ObjectRef FreePointBeside(const TankAI& target) const;
    void TakePoint(engine::Object& point);
    float AttackPace() const;
    void RateTimeToAttack();
    void Atk();
    bool CheckEnemyListError();
    void SetDataToBullet(const BodyBox& targetBox);
    void CheckLongDisShootOverSet();
    void LongDisAtkOver();

    // ---- what slows, holds and moves it
    void Hold(float slowPersent);
    void LastAtLeast(float seconds);
    void DeBuff_SlowStun();
    void ClearMoveDeBuff();
    engine::Tween flight;  // lasts a little longer than it is helpless
    engine::Vec3 flightStart{0};
    void FlyingAction();
    void Land();
    void FallDown();
    void DeBuff_Fly();
    void Debuff_DoNotMove();

    void SumSpeed();

    // ---- debuffs
    void SumDamage();
    float OnMe(float seconds) const;  // how long something lasts on this enemy
    float AfterArmour(float damage, bool b_WL);
    float GetCorFrmHpDamage(float _corPer);
    float GetBleedFrmHpDamage(float _tankDamage);
    void Befall(const PlagueKind& kind, float seconds, Plague plague);
    void AdvancePlagues();
    void Suffer(const Plague& plague);
    void End(const Plague& plague);
    bool Lasts(engine::Name name) const;
    void For(float seconds, engine::Name name, std::function<void()> end);  // anew, if it lasts
    void EndNow(engine::Name name);
    void AdvanceChanges();
    void Lower(float EnemyLife::*value, float change, float seconds, engine::Name name, const char* effect);
    void LowerResistance(float EnemyLife::*value, float share, float seconds, engine::Name kind, engine::Name key);
    void ActiveKAITDamage();
    void DeBuff_LianHuanShuangBao(float damage, int _chKey);
    std::vector<engine::Ref<EnemyAI>> EnemiesInRange(float range) const;  // itself too

    // ---- skills (EnemyAI_Skills.cpp)
    friend struct EnemySkill;
    static constexpr float shortReach = 0.65f, wideReach = 1.5f * shortReach;  // shares of its range
    void GetSkill(int _skillID);
    void UseSkill(const PassiveSkillDataClass& row);  // what its type does
    void AutoSkill();
    void FreezeFarthestRole(float seconds);
    void HaloUpdate();
    void SetHalo();  // all its halos reach out once
    void LessHpSkill();
    void DeadSkill();
    void Summon(int line, int count);
    std::vector<engine::Ref<TankAI>> RolesInRange(float range) const;
    // A halo reaches one side only: its `face` is "E" for the roles.
    std::vector<engine::Ref<TankAI>> RolesInHalo(const PassiveSkillDataClass& halo) const;
    std::vector<engine::Ref<EnemyAI>> EnemiesInHalo(const PassiveSkillDataClass& halo) const;

    // ---- what other enemies give it
    void Call_Buff_UpDamage(float _per);
    void Buff_UpDamage(float _per);
    void Buff_Heal(float _per);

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
    void CheckLifeTime();
    void LifeTimeMarkToEnmeyOpen();
    void RemoveMeEnmeyRouteDic();
    void DeadAction(const engine::Ref<TankAI>& tankAI);
    void JiTui_Big();
    void DeadSetEnemyLife();
    void DelayDeadIE();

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
    ObjectRef haveGoldEffect;  // shown only until its first life begins
    ObjectRef deadAudio, atkAudio, skillAudio, awakeAudio;
    engine::Ref<engine::Slider> hpSlider;     // none: it is dead, or not there yet
    engine::Ref<engine::Slider> whiteSlider;  // falls behind it slowly
    engine::Ref<engine::Slider> zsSlider;     // how far its skill has charged
    bool b_barShown = false;                  // asked in every frame, and nearer at hand than the bar
    double barUntil = 0;                      // game time at which the bar hides; 0: it stays
    double flashUntil = 0;                    // and at which the flash of a hit ends; 0: none

    void SetTrigger(const char* trigger);
    void Play_Audio(const ObjectRef& audio);
    void CreatHpSlider();
    void SetBarShown(bool b_shown);
    void HPSliderMoveMe();
    void ShowHpSlider();
    void BossBigSliderSet();
    void DelayHideHpSlider();
    void ShowBlockSlider();
    void HPColorToBack();
    void CreatZsSlider();
    void ZsSliderTime(float _now, float _max);
    void DeadSetHpSlider();
    void ChangeColor32Method(engine::Colour colour);
    void RestColor();
    void ChangeTextMethod(engine::Colour colour, float share);
    void RestColorText();
    void ForceResetColorText();
    void PlayHitName(HitType type, float _damage);
    ObjectRef Keep(const ObjectRef& effect, float _life, bool noSave);
    ObjectRef CreatHaloEffect(std::string_view path);  // stays until it is removed or the enemy goes
    ObjectRef Wrap(std::string_view path);             // likewise, as large as its body
    void RemoveHaloEffect(const ObjectRef& effect);
    void DestroyPoolObject();
    void SelfEffect(float waitTime);

    static const engine::Class<EnemyAI> listed;
};

}  // namespace MyGame
