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
class UI_HpSlider;

using ObjectRef = engine::Ref<engine::Object>;
using Route = std::vector<ObjectRef>;  // the points that an enemy walks, first to last

// An enemy on the field. It walks its route in laps and hurts the supply base at the end of each; a role that
// draws it makes it stop and fight.
//
// Enemies are used again. Whoever spawns one fills in the group "its spawn", calls ResetMe, puts it on a route and
// clears b_iAmHide. Two seconds after its death it goes back to the pool by itself.
//
// Shares are 0.1 for 10 %. WL is physical, YS elemental. Times are game seconds.
class EnemyAI : public engine::Component {
public:
    // ==== its spawn: before ResetMe

    int _level = 0;
    float _hpUp_frmWave = 0;  // shares that its wave adds
    float _defenUp_frmWave = 0;
    float _toHomeDamageUp_frmWave = 0;  // more damage to the base, by its wave
    float _level_toHomeDmage = 0;       // and by the level of the battle
    bool b_needCheckLifeTime = false;   // its quick death hurries the waves on

    // A new life as the enemy of that line.
    void ResetMe(int _dataLine);

    // ==== its spawn: after ResetMe

    Route waypoints;
    int _index = 0;  // the point it walks toward
    int _currentWaypointIndex() const { return _index; }
    bool b_iamSunmon = false;  // called by another enemy: pays nothing and does not count for its wave
    bool b_iAmHide = true;     // not on the field

    void ApplyModelRotation(engine::Vec3 targetPosition);  // looks there
    void ClimboutGO();                                     // comes down from above; nobody can aim at it meanwhile

    // Takes it off the field without death, reward or count.
    void ClearAndRemoveMe();

    // ==== who it is

    int _dataLine = 0;
    EnemyDataClass receviedData;  // its row
    EnemyType enemyType{};
    bool thisIsBoss = false;
    bool b_isSuperBoss = false;              // never dies, and is no boss otherwise
    bool b_iAmDead = false;                  // or cannot be aimed at for another reason
    BodyBox MyBox() const { return myBox; }  // another one in each life, none once it is dead

    // ==== attributes (EnemyAI.cpp)

    float _hp = 100;
    float _allhp = 100;
    float _damageWL = 0;
    float _damageYS = 0;
    float _defenWL = 0;
    float _defenYS = 0;
    float _addDefenWL = 0;  // from buffs
    float _addDefenYS = 0;
    float _downDefenWL = 0;  // shares that debuffs take off
    float _downDefenYS = 0;
    float _defenWLPer = 0;  // shares taken off after the armour
    float _defenYSPer = 0;
    float _defenDianCiP = 0;  // resistances
    float _defenReNengP = 0;
    float _defenCritP = 0;
    float _offsetDefen = 0;  // share taken off every hit
    float _ratetime = 0;
    float _upRatetimeP = 0;  // 0.5: attacks take half the time
    float _hitRate = 0;
    float _upHitRateP = 0;
    float _range = 0;       // of skills and halos
    float _speed = 0;       // units per second, as it walks now
    float _saveSpeed = 0;   // and unhindered
    float _homeDamage = 0;  // what a lap costs the base

    // ==== what has befallen it: nothing sets these yet

    bool b_slowStart = false;  // slower, up to frozen or stunned
    bool b_freezStart = false;
    bool b_stunStart = false;
    bool b_flyStart = false;  // in the air
    bool b_burningStart = false;
    bool b_fushiStart = false;  // corroded
    bool b_bleedStart = false;
    bool b_du = false;              // poisoned
    bool b_lingGMarkStart = false;  // marked: hits on it are stronger
    float _upLingGMarkUpDmg = 0;    // by this share
    bool silent = false;            // uses no skills
    bool b_wudi = false;            // immune to all of this
    bool B_debuffDoing() const;

    // ==== hits (EnemyAI_Damage.cpp)
    //
    // `type` only chooses how the number looks: "normal", "crit" or "skill". A role key of -1 credits nobody.

    void SetDamage(float _damage, const engine::Ref<TankAI>& tankAI, std::string_view type, bool b_OffText = false);
    void SetDamage_chKey(float _damage, int _chKey, bool b_OFFText, bool b_penetrateBlock);
    // These go through its armour first, or are shared with others.
    void SetCutHuJia_SetDamage(float _damage, ZhuDamage zhuDamage, int _chKey, bool b_penetrateBlock);
    void SetDamageFrmUserSkill(float _damage, int _enemyCount);
    // Where they all end. The role, which may be none, gets the kill.
    void DamageMe(float _damage, int _chKey, const engine::Ref<TankAI>& tankAI, std::string_view type, bool b_OFFText,
                  bool b_penetrateBlock);

    static float GetCutHuJiaDmg(float _myDamage, float _enemyDefen);  // what armour leaves of a hit, at least 1
    float TrueDefen(bool b_WL);                                       // defence with all that changes it

    // ==== roles that hold it up (EnemyAI_Attack.cpp)

    BodyBoxes listTank;   // the role that has drawn it; empty while it is free
    void ToSearchTank();  // it goes to that role
    void ResetGetPont();  // gives back its place beside the role
    void Call_JituiAtk(engine::Object& towards, float _jituiStunTime, float _dis);  // knocks it back

    float GetDamage(const BodyBox& targetBox) const;  // what its shot does to a role

    // ==== what its animations call

    void Fire();
    void TriggerSkill() {}  // enemies have no skills yet
    void SkillAniEnd() {}

    // ==== looks (EnemyAI_Display.cpp)

    ObjectRef model;
    ObjectRef hpPosition;          // its bar and lasting effects; on while it lives
    ObjectRef hitPosition;         // what shots aim at
    ObjectRef bulletStartPositon;  // its muzzle

    // Effects by their names, "Effect/EF_hit_shell". A life of 99 lasts until the enemy goes.
    ObjectRef CreatEffect(std::string_view path, float _life, engine::Vec3 V3);
    ObjectRef CreatEffect(std::string_view path, float _life, engine::Object& parent);
    ObjectRef CreatEffect(const ObjectRef& obj, float _life, const ObjectRef& parent);

    void ChangeColor(std::string_view name);  // "hit" flashes, "slow", "ice", "burning" ... stay

private:
    void OnCreated() override;
    void OnStep() override;

    BodyBox myBox;

    static const engine::Class<EnemyAI> listed;
};

}  // namespace MyGame
