// How shots fly. Their hits are in BulletAI_Hits.cpp.
#include "units/shots/BulletAI.h"

#include <algorithm>

#include "battle/GameManager.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/physics/Collider.h"
#include "units/enemies/EnemyAI.h"
#include "units/roles/TankAI.h"

namespace MyGame {

using engine::Vec3;

const engine::Class<BulletAI> BulletAI::listed = engine::Class<BulletAI>("BulletAI")
                                                     .Field("_speed", &BulletAI::_speed)
                                                     .Field("_getNewSpeed", &BulletAI::_getNewSpeed)
                                                     .Field("b_isMissile", &BulletAI::b_isMissile)
                                                     .Field("missileHeight", &BulletAI::missileHeight)
                                                     .Field("missileSpeed", &BulletAI::missileSpeed)
                                                     .Field("moveID", &BulletAI::moveID)
                                                     .Field("hitEffectName", &BulletAI::hitEffectName)
                                                     .Optional("hitEffect", &BulletAI::hitEffect)
                                                     .Field("_hitLife", &BulletAI::_hitLife)
                                                     .Field("_trailLife", &BulletAI::_trailLife)
                                                     .Field("b_moreEffect", &BulletAI::b_moreEffect);

constexpr float ground = -7;      // what falls from above aims a little below the feet of the enemies
constexpr float dropHeight = 14;  // from there it comes

// ---- sending it off

void BulletAI::SetTarget(const ObjectRef& intarget, float allDamage, float dianCi, float reNeng,
                         const ObjectRef& shooter)
{
    target = intarget;
    whoAtk = shooter;
    _allDamage = allDamage;
    _damageGo_dianCi = dianCi;
    _damageGo_reNeng = reNeng;

    savetargetPos = target->Position();
    targetBoxCollider = target->Get<engine::BoxCollider>();
    enemyAI = target->Get<EnemyAI>();
    tankAI = shooter->Get<TankAI>();
    if (tankAI) tankPlace = tankAI->myPlace;
    b_frmEnemy = !tankAI;
    b_targetIsMe = target == whoAtk;

    _boomRangeScale = 1 + buff_bulletRangeUp_Per;
    if (atkID == 1) GetRadius();
    object->SetLocalScale(object->LocalScale() * _boomRangeScale);
    Aim();
    b_actionOver = false;
}

void BulletAI::GetRadius()
{
    const engine::Ref<engine::SphereCollider> sphere = Get<engine::SphereCollider>();
    _boomRange = (sphere ? sphere->radius : 4.5f) * _boomRangeScale;
}

void BulletAI::Aim()
{
    const bool b_hitPoint = enemyAI && enemyAI->hitPosition;
    hitPositon = (b_hitPoint ? enemyAI->hitPosition->Position() : savetargetPos) + GameManager::fixY;
    if (b_isMissile || moveID == 2) hitPositon.y = ground;
    if (moveID == 2) object->SetPosition(hitPositon + Vec3(0, dropHeight, 0));
    object->LookAt(hitPositon);

    // Whatever slows it, it arrives.
    const float speed = (_getNewSpeed > 0 ? _getNewSpeed : _speed) * (1 + _runSpeedUp);
    stepWay = std::max(speed, 1.f) * float(engine::stepLength);

    missileStartPos = object->Position();
    _controlPoint = (missileStartPos + hitPositon) * 0.5f + Vec3(0, missileHeight, 0);
}

// ---- each step

void BulletAI::OnStep()
{
    if (b_actionOver) return;
    if (b_targetIsMe) {
        Atk();
        return;
    }
    if (engine::FrameCount() % 5 == 0 && CheckActionOver()) {
        StopMoveAndDestory();
        return;
    }
    if (b_isMissile ? MovingMissile() : MovingTranslate()) Atk();
}

// Its battle is over, or nobody is left to be hit. Blasts, drops and bouncing shots still find others.
bool BulletAI::CheckActionOver() const
{
    if (GameManager::_victoryID > 0) return true;
    return !targetBoxCollider && !b_isMissile && moveID == 0 && !pingpongTrue;
}

bool BulletAI::MovingTranslate()
{
    const Vec3 place = engine::MoveToward(object->Position(), hitPositon, stepWay);
    object->SetPosition(place);

    const Vec3 rest = hitPositon - place;
    const float left = glm::dot(rest, rest);
    if (saveDir < 0) saveDir = left;
    return left < 1;
}

bool BulletAI::MovingMissile()
{
    const float way = std::max(glm::distance(missileStartPos, hitPositon), 0.01f);
    missileProgress = std::min(missileProgress + missileSpeed * stepWay / way, 1.f);
    const Vec3 place = CalculateQuadBezierPoint(missileProgress);
    object->SetRotation(engine::LookAlong(place - object->Position(), object->Rotation()));
    object->SetPosition(place);
    return glm::distance(place, hitPositon) < 0.7f;
}

Vec3 BulletAI::CalculateQuadBezierPoint(float t) const
{
    const float rest = 1 - t;
    return rest * rest * missileStartPos + 2 * rest * t * _controlPoint + t * t * hitPositon;
}

void BulletAI::StopMoveAndDestory()
{
    b_actionOver = true;
    object->Destroy();
}

}  // namespace MyGame
