#pragma once
#include <string>

#include "engine/core/Component.h"
#include "units/BodyBox.h"
#include "units/shots/ShotValues.h"

namespace MyGame {

class EnemyAI;
class TankAI;
enum class Place : int;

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
    float _hitLife = 0;         // of that effect, in real seconds
    float _trailLife = 0;       // stays so long after it has landed, for its trail to fade; real seconds
    bool b_moreEffect = false;  // many of that effect may show at once

    // ==== this shot

    MoveKind moveID{};
    HitKind atkID{};
    ShotKind typeID{};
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
    float _runSpeed = 0;          // as fast as it flies
    int heapStopFrameCount = 0;   // grows while it gets nowhere
    engine::Vec3 lastVector3{0};  // where it was at the last look

    engine::Vec3 missileStartPos{0};
    engine::Vec3 _controlPoint{0};
    float _totalDistance = 0;   // to where it flies, straight on
    float missileProgress = 0;  // 0 to 1
    float _lastMissileProgress = 0;

    void ResetMe();
    void GetAI();
    void GetSpeed();
    void SetHitPositon();
    void GetRadius();
    float MovingTranslate();  // the squared way that is left
    void MovingMissile();
    void UpdateMissileRotation();
    bool B_TouchGround() const;
    engine::Vec3 CalculateQuadBezierPoint(float t) const;
    bool CheckActionOver();
    void CheckStopMove();

    // ---- hits (BulletAI_Hits.cpp)
    float _allDamage = 0;
    float _tankSavedZhenShiDamage = 0;  // the attack power of its role when it was sent off
    float _damageGo_dianCi = 0;         // electric and thermal parts
    float _damageGo_reNeng = 0;
    float _damageGo_CutOver = 0;  // of the first hit, which serves for all; read it with _NormalDamage
    float saveDir = -1;           // squared way that was left after its first step

    void Atk();
    void HitTarget();
    void HitPartnerOrRole();
    void Boom(engine::Vec3 hitPos);
    void Bounce();
    bool B_TargetLives() const;
    void SetDamage(EnemyAI& enemy);
    void ShowSkillOn(EnemyAI& enemy) const;
    bool RollCrit(EnemyAI& enemy);
    void CritDamage(EnemyAI& enemy, float damage);
    void IsCritAddOneDamage(EnemyAI& enemy, float _damage);
    float _NormalDamage(const BodyBox& hit);
    float DamageGo_CutOver(const BodyBox& hit) const;
    float _HunterDamage();
    float _CritDamageSpecal() const;
    void DestoryBullet_CallEffect(engine::Vec3 hitPos);

    // ---- bounces (BulletAI_Bounces.cpp)
    void CatapultMove();
    void PingPongAtk(const std::vector<engine::Ref<EnemyAI>>& list);
    const char* BounceEffect() const;
    std::vector<engine::Ref<EnemyAI>> NextEnemies() const;

    // ---- what its hits leave behind (BulletAI_Effects.cpp)
    void SetDeBuff(EnemyAI& enemy);
    float Longer() const;  // its debuffs last so many times as long
    void HoldAndBurn(EnemyAI& enemy);
    void TryToFell(EnemyAI& enemy, float damage);
    void Weaken(EnemyAI& enemy);
    void DeBuffOfTalents(EnemyAI& enemy, float damage);
    void SlowDown(EnemyAI& enemy, float seconds);
    void PutThorns(EnemyAI& enemy, float seconds);
    void FinishOff(EnemyAI& enemy);
    void SetBuff(TankAI& role);
    void RaiseAttributes(TankAI& role);
    float WithBuff(const EnemyAI& enemy);  // added to the chance of a critical hit

    static const engine::Class<BulletAI> listed;
};

}  // namespace MyGame
