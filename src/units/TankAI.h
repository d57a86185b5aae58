#pragma once
#include <array>
#include <map>
#include <string>
#include <vector>

#include "data/Roles.h"
#include "data/Skills.h"
#include "engine/core/Component.h"
#include "units/BodyBox.h"
#include "units/ProcTable.h"
#include "units/ShotValues.h"

namespace engine {
class Animator;
class SphereCollider;
class Slider;
template <class T>
class Class;
}  // namespace engine

namespace MyGame {

class BulletAI;
class EnemyAI;
class MapCube;
class TankStatus;
struct WeaponDataClass;

using ObjectRef = engine::Ref<engine::Object>;

// A role in battle: a tank or a hero on a slot of the bench or of the battlefield. It finds targets, attacks on
// its timer, uses its skills, holds enemies up, takes damage, dies and comes back.
//
// Whoever makes one sets its identity, then calls GetSetAtt; the rest starts by itself. A role that leaves the
// field is kept, hidden, and comes back with ResetTank.
//
// Shares are 0.1 for 10 %. WL is physical, YS elemental. "Battle seconds" pass like the player's own.
class TankAI : public engine::Component, public ShotValues {
public:
    // ==== who it is: set by its slot

    TankDataClass receivedTankData;  // its row
    int chKey = -1;                  // role key: the line of that row
    int _myLine = 0;                 // the same
    Job myjob{};
    Place myPlace{};
    engine::Ref<MapCube> myMapCube;     // its slot
    engine::Ref<TankStatus> myHeadBtn;  // its head card
    bool b_iAmHideTank = false;         // parked or dead, out of the fight
    int _battleStar = 0;                // by merging, for one battle

    bool iAmSumon = false;  // summoned, not placed by the player
    float _sumonLife = 100;

    bool IAmHideTank() const;
    bool B_IAmDead() const;      // waits for its revival
    bool PlaceInGround() const;  // on the battlefield, not on the bench
    bool DeadHp() const { return _hp <= 0; }

    // ==== attributes (TankAI_Attributes.cpp)

    // Puts all attributes together from row, weapon, levels, star, traits, talents, technology and what counts
    // for the whole battle. Ends timed buffs and refills the hit points.
    void GetSetAtt();
    void SetBattleStar(int battleStar);

    float _hp = 0;
    float _allhp = 0;
    float _hpRecover = 0;  // nobody regenerates yet

    float _damageWL = 0;
    float _damageYS = 0;
    float _damageWLAdd = 0;  // flat, before the shares
    float _damageYSAdd = 0;
    float _upDamageWLP = 0;
    float _upDamageYSP = 0;
    float _upDamageP = 0;
    float _zhuDamage = 0;        // the larger damage
    float GetAllDamage() const;  // attack power: the larger damage with all its bonuses

    float _defenWL = 0;
    float _defenYS = 0;
    float _upDefenWLP = 0;
    float _upDefenYSP = 0;
    float _offsetDefen = 0;  // share taken off every hit

    float _ratetime = 0;         // battle seconds between two attacks, before the bonuses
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
    float _upSkillDmgPDZBF = 0;
    float _upSkillZY = 0;   // stronger skill effects
    float _upSkillEFP = 0;  // timed skills come sooner, by three sources
    float _upSkillEFPXiaoLv = 0;
    float _upSkillEFPJianHua = 0;
    float _upTriSkillPer = 0;  // raises every chance: 0.5 means half as much again
    float _addTriSkillPer = 0;

    int _level = 1;
    int _star = 0;
    int _attackMeCount = 0;  // enemies it holds at once

    float buff_Bullet_SpeedUp = 0;
    float _talentBuff_KeXueHGY = 0;      // stronger mines and robots
    float _talentBuff_ruodianBaoPo = 0;  // and more so against weakened enemies
    float _traitsBuff_boomRangeUp = 0;
    float _BoomRangeUp() const { return buff_bulletRangeUp_Per + _traitsBuff_boomRangeUp; }

    // What the attribute panel shows as the role's own, without buffs: "_hp", "_ratetime" ...
    std::map<std::string, float> dicSaveRaw_attName_att;

    // ==== damage and life (TankAI_Damage.cpp, TankAI_Life.cpp)

    // What one of its shots does to an enemy, before critical hits; 0 for anything else.
    float GetDamage(const BodyBox& target, const ShotValues& shot);

    // A hit rate of 100 and above cannot be blocked. Roles never hurt each other.
    void SetDamage(float _damage, bool b_heal, float _hitRate, bool frmTankDmg);
    void SetHeal(float _damage);

    int _heapCritInt = 0;                  // in percent; grows with each hit that was not critical
    void HeapCritIntAdd(int _addCritInt);  // -1 starts anew

    // ==== what its shots report back (TankAI_Procs.cpp, TankAI_Display.cpp)

    void Buff_FrmCrit(float critDamage);
    void TalentBuffAtk_BLBenNeng(bool b_up);
    bool TalentBuff_AnShaActive(bool b_per5F);
    void Call_Skill_CritAtkOther();

    // The shot has landed: shows the effect of its skill, or its own, and removes it.
    void DestroyBullet(int triggerID, const ObjectRef& hitNormalEffect, engine::Vec3 hitPos, BulletAI& bullet,
                       float _trailLife, float _boomRangeScale);

    // ==== procs that others set off (TankAI_Procs.cpp)

    void TalentBuffSkill_JiFZT();  // it has killed an enemy
    void TalentBuffSkill_HuiMZT();
    void AwakeTraitsSkill();  // the player has used a skill of the battle

    // ==== timed buffs and debuffs (TankAI_Buffs.cpp). Game seconds; while a buff of that name runs, another one
    // does nothing.

    void Call_Buff_UpRange(float _float, float duration, const std::string& buffName);
    void CleanDeBuff();

    // ==== holding enemies up, walking (TankAI_Movement.cpp)

    ObjectRef enemyPoint;  // its children are the places where enemies stand to attack it; a taken one lies far away

    void ToTaunt();  // draws free enemies in range, as many as it can hold
    void ForceRemoveTaunt();
    void RemoveMeFromEnemy();              // it leaves the field
    bool AttakMeCountMaxAndAllIsAtking();  // no room for another attacker
    void SaveNowPlacePosition();           // its slot has moved

    // ==== model, bars and marks (TankAI_Display.cpp)

    ObjectRef model;
    engine::Ref<engine::Slider> hpSlider;
    engine::Ref<engine::Slider> relifeSlider;  // until it comes back
    ObjectRef ts_myLevelMark;                  // its battle star
    ObjectRef ts_canMergeMark;

    // Whole again, on its slot.
    void ResetTank(bool b_needAction);

    void CreatRelifeSlider();
    void ShowMyLevelMarks();
    void HideMyLevelMarks();
    void ShowCanMergeMark();
    void HideCanMergeMark();
    void DestroyMyMarks();
    void DeadColor();
    void OFF_MyCollider();  // nobody hits it any more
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
    void OnCreated() override;
    void OnStarted() override;
    void OnStep() override;
    void OnEnter(engine::Collider& other) override;
    void OnLeave(engine::Collider& other) override;

    static const engine::Class<TankAI> listed;
};

}  // namespace MyGame
