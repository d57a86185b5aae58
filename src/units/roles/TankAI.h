#pragma once
#include <array>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "data/Roles.h"
#include "data/Skills.h"
#include "engine/Names.h"
#include "engine/core/Component.h"
#include "units/BodyBox.h"
#include "units/roles/OwnSkillValues.h"
#include "units/roles/ProcTable.h"
#include "units/roles/SkillLuck.h"
#include "units/roles/TalentValues.h"
#include "units/shots/ShotValues.h"

namespace MyGame {

class BulletAI;
class EnemyAI;
class MapCube;
class TankStatus;
class WeaponAnimator;
struct WeaponDataClass;
template <class Row>
class TableRef;

// A role in battle: a tank or a hero on a slot of the bench or of the battlefield. It finds targets, attacks on
// its timer, uses its skills, holds enemies up, takes damage, dies and comes back.
//
// Whoever makes one gives it a slot, then calls SetRole; the rest starts by itself. A role that leaves the
// field is kept, hidden, and comes back with ResetTank.
//
// Shares are 0.1 for 10 %. WL is physical, YS elemental. A battle runs 2.3 game seconds in each real second.
class TankAI : public engine::Component, public ShotValues, public OwnSkillValues, public TalentValues {
public:
    // ==== who it is: set by its slot

    TankDataClass receivedTankData;  // its row
    int chKey = -1;                  // role key: the line of that row
    int _myLine = 0;                 // the same
    Job myjob{};
    Place myPlace{};
    engine::Ref<MapCube> myMapCube;  // its slot
    bool b_iAmHideTank = false;      // parked or dead, out of the fight
    int _battleStar = 0;             // by merging, for one battle
    std::string weaKey;              // a weapon other than that of its row, "3|0|0"; mostly empty

    engine::Ref<TankStatus> myHeadBtn;  // its head card

    // What its slot tells it (TankAI_Slot.cpp).
    void SetRole(int line);             // a new one, still hidden; it knows its slot already
    void ResetTank(bool b_needAction);  // whole again, on its slot; with action it jumps in
    void Fall();                        // dead: grey and out of reach until ResetTank
    void LeaveField();                  // hidden, without bar, marks and effects, until ResetTank
    void Remove();                      // gone for good, with all that belongs to it

    bool iAmSumon = false;  // summoned, not placed by the player

    bool IAmHideTank() const;
    bool B_IAmDead() const;      // lies there until it stands up again
    bool PlaceInGround() const;  // on the battlefield, not on the bench
    bool DeadHp() const { return _hp <= 0; }

    static bool TargetIsEnemy(const engine::Collider& collider);
    static bool TargetIsFlyEnemy(const engine::Collider& collider);
    static bool TargetIsTank(const engine::Collider& collider);

    // ==== attributes (TankAI_Attributes.cpp)

    // Puts all attributes together from row, weapon, levels, star, traits, talents, technology and what counts
    // for the whole battle. Ends timed buffs and refills the hit points, but the fallen stay down.
    void GetSetAtt();
    void GrowMeanwhile();  // the same, but the role fights on as hurt as it was, and with its buffs
    void SetBattleStar(int battleStar);

    float _hp = 0;
    float _allhp = 0;
    float _hpRecover = 0;   // what HPRecover gives
    float buff_healUp = 0;  // share that heals on it are stronger
    float AllHp() const { return _allhp; }
    float RemainPerHP() const { return _hp / _allhp; }

    float _damageWL = 0;
    float _damageYS = 0;
    float _damageWLAdd = 0;  // flat, before the shares
    float _damageYSAdd = 0;
    float _upDamageWLP = 0;
    float _upDamageYSP = 0;
    float _upDamageP = 0;
    float _userSkillDmgUp = 0;   // share that every hit is stronger, whatever the enemy
    float _zhuDamage = 0;        // the larger damage
    float GetAllDamage() const;  // attack power: the larger damage with all its bonuses

    // Electric (dianCi) and thermal (reNeng) parts of a hit. Shots carry them; only what a critical hit sets off
    // counts them.
    float _dianCi_Conver = 0, _reNeng_Conver = 0;      // share taken out of the hit
    float _dianCi_AddTo = 0, _reNeng_AddTo = 0;        // share that comes on top
    float _dianCi_Up = 0, _reNeng_Up = 0;              // which grows by this
    float _dianCi_penetP = 0, _reNeng_penetP = 0;      // off the enemy's resistance
    float _damageGo_dianCi = 0, _damageGo_reNeng = 0;  // the parts of the last hit
    float _damageGo_zhenshi = 0;                       // and all of it, before armour

    float _defenWL = 0;
    float _defenYS = 0;
    float _upDefenWLP = 0;
    float _upDefenYSP = 0;
    float _offsetDefen = 0;  // share taken off every hit

    float _ratetime = 0;         // real seconds between two attacks, before the bonuses
    float _upRatetimeP = 0;      // from buffs
    float _upRatetimeP_Get = 0;  // from everything else
    float _radiusOriginal = 0;   // range of the weapon
    float _radiusSave = 0;       // and with all bonuses

    float _crit_Get = 0;  // chance; buffs raise _crit
    float _critDamageP_Get = 0;
    float _critDamageP_wzyx = 0;
    float _dodge = 0;
    float _upDodgeP = 0;
    float _upHitRateP = 0;
    float _block = 0;
    float _upBlockP = 0;
    float _penetWLP = 0;
    float _penetYSP = 0;
    float _pojiaWLP = 0;  // ignores this share of the target's defence
    float _pojiaYSP = 0;
    int _buff_breakBlock = 0;  // hits that one of its blows takes off a block shield

    float _upSkillDmgP = 0;
    float _upSkillDmgPDZBF = 0;    // nothing raises it yet
    float _upSkillZY = 0;          // stronger skill effects
    float _upSkillEFP = 0;         // timed skills come sooner: by buffs,
    float _upSkillEFPXiaoLv = 0;   // by a trait,
    float _upSkillEFPJianHua = 0;  // and by nothing yet
    float _upTriSkillPer = 0;      // raises every chance: 0.5 means half as much again
    float _addTriSkillPer = 0;     // added to the chance of each skill
    float ActivePer(float per) const { return per * (1 + _upTriSkillPer); }
    SkillChance ChanceOf(float _tiFloat) const;  // of one of its skills, by the value of the skill's row

    int _level = 1;
    int _attackMeCount = 0;  // enemies it holds at once

    float _traitsBuff_boomRangeUp = 0;
    float _BoomRangeUp() const { return buff_bulletRangeUp_Per + _traitsBuff_boomRangeUp; }

    // What the attribute panel shows as the role's own, without buffs: "_hp", "_ratetime" ...
    std::map<std::string, float> dicSaveRaw_attName_att;

    // ==== damage and life (TankAI_Damage.cpp, TankAI_Life.cpp)

    // What one of its shots does to an enemy, before critical hits; 0 for anything else.
    float GetDamage(const BodyBox& target, const ShotValues& shot);
    static float GetCutHuJiaDmg(float _myDamage, float _enemyDefen);  // what armour leaves, at least 1
    // What a resistance leaves of an electric or thermal part: a quarter to twice as much.
    static float GetCutSpecalDefenAndPenetP(float _damage, float _enemyDefenP, float _penetP);

    // A hit rate of 100 and above cannot be blocked. Roles never hurt each other.
    void SetDamage(float _damage, bool b_heal, float _hitRate, bool frmTankDmg);
    void SetHeal(float _damage);
    void HPRecover();  // called in each step, it regenerates every five real seconds; no role does so by itself
    bool Dodge(float _hitRate, bool must);

    // In percent: added to the chance of the next critical hit. Each hit that was none adds its own chance.
    int _heapCritInt = 0;
    void HeapCritIntAdd(int _addCritInt) { _heapCritInt = _addCritInt == -1 ? 0 : _heapCritInt + _addCritInt; }

    // ==== what its shots report back (TankAI_Procs.cpp, TankAI_Display.cpp)

    void TalentBuffAtk_BLBenNeng(bool b_up);    // false: there was a critical hit
    bool TalentBuff_AnShaActive(bool b_per5F);  // whether a hit finishes off an enemy near its end

    // The shot has landed: shows the effect of its skill, or its own, and removes it.
    void DestroyBullet(int triggerID, const ObjectRef& hitNormalEffect, engine::Vec3 hitPos, BulletAI& landed,
                       float _trailLife, float _boomRangeScale);

    void AwakeTraitsSkill();  // the player has used a skill of the battle

    // ==== timed buffs (TankAI_Buffs.cpp)
    //
    // Game seconds, without pauses. While a buff of that name runs, another one does nothing. Raises that are given for
    // 99 real seconds, as by a skill that is always on, last until the attributes are put together anew. So do those
    // for exactly 99; these take no name, and add up.

    void Call_Buff_UpDefen(float _float, float duration, int type, const std::string& buffName);  // 0 both, 1 WL, 2 YS
    void Call_Buff_UpDamage(float _float, float duration, const std::string& buffName);           // real seconds
    void Call_Buff_UpAtkSpeed(float _float, float duration, const std::string& buffName);
    void Call_Buff_UpCrit(float _float, float duration, const std::string& buffName);
    void Call_Buff_UpCritDmg(float _float, float duration, const std::string& buffName);
    void Call_Buff_UpRange(float _float, float duration, const std::string& buffName);
    void Call_Buff_UpSkillDmg(float _float, float duration, const std::string& buffName);
    void Call_Buff_UpSkillEFP(float _float, float duration, const std::string& buffName);
    void Call_Buff_UpDodge(float _float, float duration, int b_triggerID);  // of its own dodge; likewise hit points
    void Call_Buff_UpHp(float _float, float duration, int b_triggerID);
    void Call_Buff_Block(float _float, float duration, int b_triggerID);
    void Call_Buff_WuDi(float duration, int b_triggerID);                                  // invincible
    void Call_Buff_ShieldAll(float points, float duration, const std::string& buffName);   // takes hits in its place
    void Call_Buff_UpHPRecover(float heal, float duration, const std::string& buffName);   // so much each second
    void Call_Buff_UpCountDamage(int _addDamage, int count, const std::string& buffName);  // for so many attacks
    void Call_Buff_ForceTaunt();  // draws enemies away from others, and more than usual
    void Call_Buff_WeakHalo(float life, float _downPer, const std::string& buffName);  // enemies around deal less

    // For good: strikes back when it is hit; has its partners near for targets; stands among a rally.
    bool buff_antiHalo = false;
    bool buff_chuNuHalo = false;
    bool buff_zhenFenHalo = false;

    // ==== debuffs (TankAI_Debuffs.cpp). Whole game seconds without pauses; one of a kind at a time.

    void Call_DeBuff_Frezz(float duration, bool b_force);  // it may shrug off what is not forced
    void Call_DeBuff_Stun(float duration);
    // So likely its attacks miss. A new one starts its time anew.
    void Call_DeBuff_LoseEye(float float_, float duration);
    void CleanDeBuff();
    bool B_HaveYaunSDunDefen() const;  // its element shield is up: nothing freezes or stuns it

    // ==== mines and robots (TankAI_Summons.cpp)

    void Call_Buff_BushMine(float _damagePer, int _addCount);  // one more than that
    void Call_Sunmon_Robot(float damage, int _robotType);      // 0 skeletons, 1 rockets
    BodyBoxes GroundBoxes() const;                             // where it can lay mines
    int mineCount = 0;                                         // its mines on the field
    void CleanMineCount() { mineCount = 0; }

    // ==== what kills and critical hits set off

    void DeadSetTankSkill();  // one of its hits has killed an enemy
    void Buff_FrmCrit(float _damage);
    void Call_Skill_CritAtkOther();
    void Buff_KuangNu();  // its next attack is critical, if a skill has made it furious

    // ==== layers (TankAI_Layers.cpp). Nothing gives or takes any, so what needs them sleeps.

    int _chuNuLayer = 0, _zhenFenLayer = 0;  // of fury and rally
    int _jiFZTLayer = 0, _huiMZTLayer = 0;   // above 2, kills bring speed and critical chance
    int _erLianZLayer = 0;                   // from 2 on, maybe a double attack
    int _buffDurationLayer = 0;              // longer buffs
    enum Layer { rallyLayer = 1, durationLayer = 2, speedLayer = 5, critLayer = 6 };
    void AddBuffLayer(Layer, int) {}
    void RemoveBuffLayer(Layer) {}

    // ==== its pace and its skills (TankAI_Attack.cpp, TankAI_Skills.cpp)

    float RateTimeFormula() const;  // real seconds from one attack to the next
    float NextAtkTime() const;      // a little more
    void ResetAlwaysMeSkill();      // forgets what its skills have given it; those that are always on work anew

    // ==== holding enemies up, walking (TankAI_Movement.cpp)

    ObjectRef enemyPoint;  // its children are the points where enemies stand to attack it; a taken one lies far away

    void ToTaunt();  // draws free enemies in range, as many as it can hold
    void FirstTaunt();
    void ForceRemoveTaunt();
    void RemoveMeFromEnemy();                    // it leaves the field
    bool AttakMeCountMaxAndAllIsAtking() const;  // no room for another attacker
    void SaveNowPlacePosition();                 // its slot is another one, or has moved

    // ==== model, bars and marks (TankAI_Display.cpp)

    ObjectRef model;
    engine::Ref<engine::Slider> hpSlider;
    engine::Ref<engine::Slider> relifeSlider;  // in its place while it is dead
    ObjectRef ts_myLevelMark;                  // its battle star
    ObjectRef ts_canMergeMark;
    ObjectRef ts_levelUpMark;  // its newest battle level, for a while

    void CreatRelifeSlider();
    void ShowMyLevelMarks();
    void HideMyLevelMarks();
    void ShowCanMergeMark();
    void HideCanMergeMark();
    void DestroyMyMarks();
    void DeadColor();
    void TargetScaleSet();  // the size a model is shown in

    void GetSetMyWeaponAndAnimator(int _weaLine);  // puts the weapon into its hands

    // Its own effects, used again and again: by the id of their template.
    std::map<int, ObjectRef> poolDic;
    ObjectRef CreatEffect(const std::string& path, float life, engine::Vec3 position);
    ObjectRef CreatEffect(const std::string& path, float life, engine::Object& parent);
    ObjectRef CreatEffect(const ObjectRef& effect, float life, engine::Object& parent);

    // What it says; each may be missing.
    ObjectRef tankTalkAudio, readyHitAudio, skillTallkAudio, skillTallkAudio2, waveStartTallk, waveOverTallk;

    // ==== what its animations call (TankAI_Attack.cpp)

    void Atk(int triggerID);  // the blow of an attack: 0, or of a skill
    void TriggerSkill();
    void SkillAniEnd(bool b_frmNoAction);

private:
    void OnStarted() override;
    void OnStep() override;
    void OnFrame() override;
    void OnEnter(engine::Collider& other) override;
    void OnLeave(engine::Collider& other) override;

    static constexpr float forGood = 99;
    static constexpr int jumpingRole = 24;  // leaps onto far enemies, so partners don't follow it

    // ---- its parts
    BodyBox myCollider;  // its own body, which enemies are drawn to
    BodyBox myNoOnBoxC;  // what partners aim at
    engine::Vec3 saveMyNoOnBoxCV3{0};
    engine::Ref<engine::Animator> myAnimator;
    std::vector<engine::Ref<engine::MeshRenderer>> meshRenderers;
    bool b_animatorInitOver = false;  // ready to fight
    BodyBox NoOnBoxCollider() const;

    // ---- on the field and off it (TankAI_Slot.cpp)
    void ON_MyCollider();
    void OFF_MyCollider();  // nobody hits it any more

    // ---- who is in range
    BodyBoxes enemylist;                 // by the order of their coming
    BodyBoxes tankList;                  // partners, for those who help them
    BodyBoxes* targetlist = &enemylist;  // the one it works on
    static bool EnemyInRange(const engine::Collider& collider);
    bool TankInRange(const engine::Collider& collider) const;
    bool B_HaveEnemyInMyRange() const;
    bool CheckAnimatorReError();
    void RelifeSliderDeadTime();
    void CallDeadAction();
    void HealOrBuffToPartner();
    void Update_ToAtkAndTaunt();
    float _timerCount = 0;

    // ---- skills (TankAI_Skills.cpp)
    struct PassiveUse {
        int pID = 0;
        float duration = 0;
    };
    static constexpr int notCounted = 99;
    struct SkillSlot {
        int _triggerID = 0;  // line of the skill; 0: none
        TriggerIs triggerIs{};
        float _tiFloat = 0;  // chance, attacks or real seconds, as triggerIs says
        float _maxTime = 0;  // of a timed skill, else 0
        float _nowTime = 0;
        int _atkCMax = notCounted;  // it comes after so many attacks
        int atkCout = 0;
        Target target{};
        AttackMode atkMode{};
        std::array<PassiveUse, 3> passives;
        ObjectRef debuffObject;
        float debuff_life = 0;
        ObjectRef hitEffect;
        float hitEf_life = 0;
        ObjectRef readyEffect;
        float readyEf_life = 0;
        bool noAni = false;
        bool needSlider = false;
        SkillLuck luck;
        bool B_ByChance() const { return _triggerID != 0 && triggerIs == TriggerIs::attacking; }
    };
    std::array<SkillSlot, 3> slots;
    const SkillSlot* readySkill = nullptr;  // the one that comes next, or came last
    std::optional<std::string> skillTier;   // the breakthrough that they are of; none until they are loaded
    engine::Routine InitSkillTriggerDataIE();
    void LoadSkills();
    void ReloadSkillsOfNewTier();
    static const SkillTriggerDataClass& GetDataSkillDataClass(const std::string& trigger_ID, int& line);
    static void LoadSkill(SkillSlot& slot, const SkillTriggerDataClass& row, int line);
    static float GetEveryTime(const SkillTriggerDataClass& data);
    static int GetMaxAtkCount(const SkillTriggerDataClass& data);
    void SetZsSliderType(TriggerIs triggerIs);
    const SkillSlot& SlotOf(int triggerID) const;
    TriggerIs GetTriggerIs(int triggerID) const;
    void StartCounting();
    void CompareCount(SkillSlot& slot);
    void ResetATKCountNotActive();
    bool IsAtkAlwaysAtk() const;
    void SetAtkAlwaysAtk();
    void SetAtkBuff();
    void ActiveAlwaysMeSkill();
    void SetOneBullet(const SkillSlot& slot, bool b_alwaysAtk);
    void SwitchPassvie(int pID, float duration);
    void BackAtt();         // after a skill's shot
    void ResetBuffVuale();  // after new attributes

    // ---- attacking (TankAI_Attack.cpp). Real seconds.
    float _timer = 0;      // an attack is due when it reaches the interval
    float _timerSave = 0;  // as it was when a skill came in between
    float _fixSkillTimeCount = 0;
    float _myAtkClipLength = 6;
    float _skillRatetime = 0;  // length of the skill's clip
    bool b_skillTime = false;
    bool b_skillAgain = false;           // this one is a repetition
    bool b_countIsMaxCallSkill = false;  // the next attack is the skill that was counted for
    bool b_needCallTalk2 = false;
    std::string_view saveActionName;  // the last trigger of its animator
    void UPRateTimeToAttack();
    void Fire();
    void FireImpl();
    bool CallSkillAndID();
    void StartSkill();
    void NoAnitTriggerSkill();
    void SkillAction();
    void ForcedCallSkill();
    void CompareTime(SkillSlot& slot);
    void FixSkillTimeStop();
    float FixActionRate() const;
    void EndNextToIdle();
    void SetAction(const char* trigger);
    void IdleAction();
    void ResetTriggerAll();
    void ToReady();
    bool AlwaysUseSkill() const;
    void Play_SkillAudio();

    // ---- aiming (TankAI_Targeting.cpp)
    struct Shot {
        int triggerID = 0;  // of its skill
        ShotKind kind{};
        HitKind atkID{};
    };
    Target weaTarget{};
    AttackMode weaAtkMode{};
    BodyBox oneTarget;    // the main target of the last shot
    BodyBoxes shootList;  // and all who got one
    HitKind bullet_AtkID{};
    float _lookTime = 0;
    void SetTargetAndShoot(int triggerID, ShotKind kind);
    Target GetTarget(int triggerID) const;
    AttackMode GetAtkMode(int triggerID) const;
    bool FindTarget(Target rule, Shot& shot);
    void JumpOnto(const engine::Object& target);
    BodyBox GetRandomOneTarget() const;
    int GetMinHpLine() const;
    void AddAllEnemys();
    bool FillShootList(Target rule, AttackMode mode, Shot& shot);
    void AddGroundPartners();
    void GetLineRangeEnemy();
    void CheckAtkAddOne();
    BodyBox GetIsFenLieNextRangeOne() const;
    bool CheckListError();
    void FixTargetList();
    bool EnemyHpIsZero() const;
    bool HaveEnemyOrIsBuff() const;
    void LookAtTargetUpdate();
    void NorMomalLook();

    // ---- shots (TankAI_Shots.cpp)
    ObjectRef bullet, bulletEmpty;  // the weapon's, and one that nobody sees
    ObjectRef bulletStartPositon, readyEfPosition;
    ObjectRef selfEffect;  // at the muzzle
    float _selfEffectLife = 0;
    float _scalePer = 0;  // of its range
    engine::RoutineHandle corot_selfEffect;
    void GetSetBullet();
    void SetDataToBullet(const BodyBox& target, const Shot& shot);
    float GetAllDamage_B() const;
    void ShowShot(const Shot& shot);
    void Play_ReadyHitAudio();
    void CallSelfEffect();
    engine::Routine SelfEffect();
    void CallReadyEffect(const SkillSlot& slot);
    void CallWeaReadyEffect();

    // ---- walking (TankAI_Movement.cpp)
    bool b_canMove = false;  // it stands on the battlefield
    bool b_jumpInDoing = false;
    bool firstCreat = true;
    bool b_enemyComes = false;  // so it stays where it is
    BodyBox targetEnemy;        // whom it goes to, maybe a partner in need
    engine::Vec3 myMapcubeV3{0};
    float _timerBackWait = 0;
    bool b_backWaitOver = false;
    float _timerTaunt = 0;
    std::vector<engine::Vec3> dic_enemyPoint;  // where each of its children belongs
    void ForceToTaunt(EnemyAI& enemy);
    void ForceTuantOne();
    void UPTaunt();
    bool HoldsUp(const BodyBox& body) const;
    int AttackMeCount() const;
    int MostAttackers() const { return _attackMeCount + int(_forceTauntCount); }
    bool AttackMeCountMax() const;
    bool EnemyTargetToMe() const;
    void Update_Move();
    void StandAndFight();
    bool EnemyOneIsAttaking() const;
    void FindWayToGo();
    void Chase();
    void GoBack();
    bool B_BackButWaitTime();
    static float B_WaitOverGoBack();
    void WalkTo(engine::Vec3 goal, float near);
    void Translate(engine::Vec3 direction);
    void StepTo(engine::Vec3 place);
    void DoMove();
    void DoIdle();
    void DoIdle_Force();
    void CheckEnmeyDead();
    BodyBox GetMovingTarget() const;
    BodyBox GetMovingGorundTank() const;
    void FixOverlapping_Update();
    bool B_MyMapcubeIsForward(const TankAI& other) const;
    void LookToEnemyPoint();
    void PlayJunmIn();
    engine::Routine JumpIn();
    void AWSaveEnmeyPointV3();
    void RebackEnmeyPoints();

    // ---- attributes (TankAI_Attributes.cpp)
    int _weaLine = 0;
    int _weaTypeID = 0;
    int _onceAtkCount = 1;  // shots of one attack
    void PutTogether();
    struct Bonuses;
    Bonuses GatherBonuses() const;
    void SetToughness(Bonuses& bonuses);
    void SetAttackPower(const TankDataClass& role, Bonuses& bonuses);
    void SetPaceAndRange(Bonuses& bonuses);
    void SetCritAndPenetration(Bonuses& bonuses);
    void SetSkillAtt(const TankDataClass& role, Bonuses& bonuses);
    void SetWeapon(int line, const WeaponDataClass& row);
    void SetSpecialAtt(const Bonuses& bonuses);
    void AWGetWeaponZhuDamage();
    bool B_OpposingSide() const;
    std::map<std::string, float> GetWeaAtt() const;
    int AWGetTankLevel() const;
    std::map<int, float> AWGetTalentDic(const std::array<int, 3>& moreLevels) const;
    void AWGetTalent3Select1Dic(std::map<int, float>& talentDic) const;
    void SaveRawAttData();

    // ---- hits (TankAI_Damage.cpp, TankAI_Life.cpp)
    int _heapDodgeInt = 0;
    float SituationBonus(const EnemyAI& enemy) const;
    void SetSpecialDamage(const BodyBox& target, float _allDmg);
    void AddUpSpecialDmg(float _inDamage, const EnemyAI& enemyAI);
    float DamageConversion(float _inDamage);
    float _timerRecover = 0;
    float SetOffsetDefen(float _damage) const;
    bool Block();
    bool Buff_HitWudi();
    float Shield(float damage);
    void AntiDamage();
    void Dead();
    void TextAni(const char* term, engine::Colour colour);

    // ---- procs (TankAI_Procs.cpp)
    ProcTable procs;
    float _critSave_BaoLieBN = 0;
    float _saveRaEnUpCrit = 0;
    int _heapLeidianInt = 0;
    int _heapJufengInt = 0;
    int _heapJufengAtkCount = 0;
    bool TryActivateSkill(std::string_view name, float chance);
    float _chongNTime = 0;
    void TalentBuffUp_ChongNQ();
    void GroBuffAtk_BiMing();
    void TalentBuffAtk_YiXue();
    void TalentBuffSkill_ShenSX();
    void Skill_UpNormalDmg();
    void DevBuffAtk_LeiDian();
    void DevBuffAtk_JuFeng();
    void AgainAtk(const char* term, float shareOfInterval);
    void Call_TalentBuff_ErCiShangH();
    void DevBuffAtk_LingDZZ();
    void HealAllPartner();
    void SkillEndActiveTalentSkill();
    bool TalentBuffAtk_ErCiChuFa();
    void DevBuff_AtkThree();
    void Buff_SkillEndUpRate();
    void Call_Skill_AtkMoreCount(float _attenuate, int count);
    engine::Routine Skill_AtkMoreCount(float _attenuate, int count);
    void EndMoreAttacks();
    engine::RoutineHandle moreAttacks;
    float _saveMoreAtkUpDmg = 0;
    float _buff_allNormalDmg = 0;  // by the enemies in range
    bool b_mustTriSkill = false;
    int _critAtkOtherCount = 0;  // shots of the chain
    void TalentBuff_ZhenDang();
    void TalentBuffAtk_LingQiaoHuiJi();
    void BackAttackNoAction();
    void TalentBuffAtk_JinJiBZ();
    void TalentBuffAtk_TieGu();
    void Buff_DodMamageUp();
    void TalentBuff_GeDangFJ();
    void Buff_HitHpRateUp();
    void EnemyCountChanged();
    void TalentBuffSkill_CaiJue(int count);
    void Buff_RangeEnemyUpNormalDamage(int count);
    void Buff_RangeEnemyUpSkillPer(int count);
    void HitRangeEnemy(float _damage);
    void RangeAtkEnemy_TrueDmg(float _damage);
    void TextAniTalent(const char* term);

    // ---- what lasts a while (TankAI_Buffs.cpp)
    struct Buff {
        std::string name;
        float TankAI::*field = nullptr;  // raised by the amount until it ends
        float TankAI::*second = nullptr;
        float amount = 0;
        void (TankAI::*ended)(float amount) = nullptr;
        float healEachSecond = 0;
        int attacks = 0;  // ends after so many, and not by time
        bool b_longerAfterKills = false;
        bool b_realSeconds = false;
        bool b_keepsOn = false;  // also when the attributes are put together anew
        float length = 0;
        double end = 0, nextHeal = 0;  // on its clock
    };
    std::vector<Buff> buffList;
    double gameClock = 0, realClock = 0;  // both stand in a pause
    bool StartBuff(Buff buff, float duration);
    static bool IsForGood(float duration);
    bool StartRaise(Buff buff, float duration);
    bool BuffListHaveThis(std::string_view name) const;
    void UpdateBuffs();
    void UpDMGCount_Add();
    void EndBuff(size_t place);
    void StopMyBuff();
    void StopAllBaseCorout();
    void EndAlwaysOn();
    void StopMoreAttacks();
    void AddWhatBuffsGive(size_t buffs, float times);  // the first so many
    void ShowRange(float);
    float _upRadiusP = 0;  // share of the range that timed buffs add
    void EndBlock(float);
    void EndHp(float);
    void EndShield(float);
    void EndWeakHalo(float);
    float wuDi = 0;                 // invincible while above 0
    float _forceTauntCount = 0;     // more enemies that it holds for a while
    float use_shieldAll_Value = 0;  // points
    ObjectRef shieldEffectSave;
    BodyBoxes weakened;  // by its halo

    // ---- stacks and layers (TankAI_Layers.cpp)
    struct KillBuff;
    float buff_speedShot_Time = 0;
    int _heapErLianZJInt = 0;
    float _layerUpBuffDuration = 0;
    bool b_spendsLayer = false;
    void Buff_EveryTimeLayerUp();
    void SetEveryTimeLayer(int layer);
    void SetLayers(int layers);
    void TalentBuffSkill_JiFZT();
    void TalentBuffSkill_HuiMZT();
    void Call_LayerBuff_Rate(float _float, float duration);
    void Call_LayerBuff_Crit(float _float, float duration);
    void Call_LayerBuff(const KillBuff& kind, float _float, float duration);
    void Call_LayerBuff_TowAtk();
    void Call_LayerBuff_BuffDurationUP();
    float Clear_LayerBuff_BuffDurationUP();

    // ---- mines and robots
    engine::Routine Call_Sunmon_RobotIE(float damage, int _robotType);
    bool IAmMineRoleAndCountMax() const { return b_serchGound && mineCount >= 30; }

    // ---- debuffs (TankAI_Debuffs.cpp)
    bool b_freeze = false;  // frozen or stunned
    float _debuff_loseEye = 0;
    ObjectRef holdEffect, loseEyeEffect;
    bool StartDebuff(const char* name, float duration, void (TankAI::*ended)(float));
    void Thaw();
    void EndFreeze(float);
    void EndLoseEye(float);
    bool DodgeEnemySkill();
    bool LoseEye();

    // ---- looks (TankAI_Display.cpp)
    ObjectRef maHandPoint, offHandPoint;  // where weapons are held
    ObjectRef hpPosition;
    bool b_useMyAnimator = false;  // moves in its own way, whatever the weapon brings
    ObjectRef weaReadyEffect, weaEFPoint;
    engine::Ref<engine::Slider> zsSlider;  // below its bar: a timed skill, or the life of a summoned one
    TriggerIs zsSliderTypeID{};            // of that skill
    float _sumonTime = 0;
    float _sumonLife = 100;  // game seconds
    ObjectRef ef_roleQuality;
    bool b_tinted = false;
    ObjectRef targetScaleObj;
    engine::Vec3 targetLocalScale{1}, targetLocalPosition{0};
    void TakeMovesOf(const WeaponAnimator& weapon);
    void GetAniLength();
    void ResetSlider();
    void ShowBarByPlace();
    void ResetZsSlider();
    void ReShowHpSlider();
    void HPColorToBack();
    void HideWeaPoint();
    void ShowWeaPoint();
    bool b_weaponHidden = false;
    void HpSliderPosMove(const engine::Ref<engine::Slider>& slider);
    void ZsSliderTime(float _now, float _max);
    static void PutOver(engine::Object& mark, engine::Vec3 place);
    void CreatMark();
    void BattleStarScale();
    float Size() const;  // of its model, and of what surrounds it
    void MyMarkPosToMe();
    void CreatQualityEffect();
    void LeaveArea(const SkillSlot& slot, engine::Vec3 place, float size);
    void ResetColor();
    void ChangeColor(std::string_view name);  // "dead", "ice" or "burning"
    void ChangeColorMethod(engine::Colour colour, float intensity);
    static void Play_ObjAudio(const ObjectRef& effect);
    void ObjLookAtTank(const ObjectRef& effect) const;
    ObjectRef SpawnEffect(const ObjectRef& original, float life, engine::Vec3 position, const ObjectRef& parent);

    static const engine::Class<TankAI> listed;
};

}  // namespace MyGame
