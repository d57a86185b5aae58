#pragma once
#include <string>

#include "data/Roles.h"
#include "engine/core/Component.h"
#include "units/BodyBox.h"
#include "units/shots/ShotValues.h"

namespace MyGame {

class EnemyAI;
class TankAI;

// One shot of a role or an enemy. The shooter copies its template to the muzzle, fills in what the shot carries
// (ShotValues and the group "this shot") and calls SetTarget. From then on it flies, hits and goes by itself.
//
// It flies to where its target stood, and does not turn after it.
class BulletAI : public engine::Component, public ShotValues {
public:
    // ==== what its template sets

    float _speed = 35;         // units per game second
    float _getNewSpeed = 0;    // above 0: takes the place of `_speed`
    bool b_isMissile = false;  // flies in an arc
    float missileHeight = 10;  // twice as high as the arc rises
    float missileSpeed = 0.7f;
    std::string hitEffectName;  // "0" or empty: none
    ObjectRef hitEffect;        // found by that name when the template is loaded
    float _hitLife = 0;         // of that effect, in the player's seconds
    float _trailLife = 0;       // stays so long after it has landed, for its trail to fade; the player's seconds
    bool b_moreEffect = false;  // many of that effect may show at once

    // ==== this shot

    int moveID = 0;             // 0 flies straight, 2 drops onto the target from above
    int atkID = 0;              // hits 0 one enemy, 1 all around, 2 the unit aimed at, 3 one after another
    int typeID = 0;             // 1, 3 and 4 only bring buffs to a partner
    int in_triggerID = 0;       // of the skill that fired it; 0: an ordinary attack
    ObjectRef re_debuffObject;  // that skill's effect on those it hits
    float re_debuffLife = 0;
    float _runSpeedUp = 0;           // share
    bool b_isSkillPingPong = false;  // its bounces are lightning: five enemies, all hit in full

    // Sends it off. `_allDamage` is what its bounces deal; the hit itself asks the shooter once it lands.
    void SetTarget(const ObjectRef& intarget, float _allDamage, float _damageGo_dianCi, float _damageGo_reNeng,
                   const ObjectRef& whoAtk);

    // ==== read by others

    bool b_frmEnemy = false;
    Place tankPlace{};           // where the role that fired it may stand
    engine::Ref<TankAI> tankAI;  // that role; none for an enemy's shot
    ObjectRef target;
    float _boomRange = 4;  // radius of its blast

    // Takes it away before it lands, such as by a shield.
    void StopMoveAndDestory();

private:
    void OnStep() override;

    // ---- flight (BulletAI.cpp)
    ObjectRef whoAtk;
    BodyBox targetBoxCollider;      // gone once the target has died, though its object may live again
    engine::Ref<EnemyAI> enemyAI;   // the target, if it is one
    engine::Vec3 hitPositon{0};     // where it flies to
    engine::Vec3 savetargetPos{0};  // where the target stood
    bool b_targetIsMe = false;
    bool b_actionOver = true;  // landed, or not sent off yet
    float _boomRangeScale = 1;
    float stepWay = 0;  // units in a step

    engine::Vec3 missileStartPos{0};
    engine::Vec3 _controlPoint{0};
    float missileProgress = 0;  // 0 to 1

    void Aim();
    void GetRadius();
    bool MovingTranslate();
    bool MovingMissile();
    engine::Vec3 CalculateQuadBezierPoint(float t) const;
    bool CheckActionOver() const;

    // ---- hits (BulletAI_Hits.cpp)
    float _allDamage = 0;
    float _damageGo_dianCi = 0;  // electric and thermal parts
    float _damageGo_reNeng = 0;
    float _damageGo_CutOver = 0;  // of the first hit, which serves for all; read it with _NormalDamage
    float saveDir = -1;           // squared way that was left after its first step

    void Atk();
    void HitTarget();
    void HitPartnerOrRole();
    void Boom(engine::Vec3 hitPos);
    void HitEnemy(EnemyAI& enemy);
    bool RollCrit(EnemyAI& enemy);
    void CritDamage(EnemyAI& enemy, float damage);
    float _NormalDamage(const BodyBox& hit);
    float HunterFactor() const;
    float _CritDamageSpecal() const;
    void DestoryBullet_CallEffect(engine::Vec3 hitPos);

    // ---- bounces (BulletAI_Bounces.cpp)
    void CatapultMove();
    std::vector<engine::Ref<EnemyAI>> NextEnemies() const;

    // ---- what its hits leave behind (BulletAI_Effects.cpp)
    void SetDeBuff(EnemyAI& enemy);
    void SlowDown(EnemyAI& enemy, float seconds);
    void PutThorns(EnemyAI& enemy, float seconds);
    void FinishOff(EnemyAI& enemy);
    void SetBuff(TankAI& role);
    float WithBuff(const EnemyAI& enemy);  // added to the chance of a critical hit

    static const engine::Class<BulletAI> listed;
};

}  // namespace MyGame
