// How shots fly. Their hits are in BulletAI_Hits.cpp.
#include "units/shots/BulletAI.h"

#include <algorithm>
#include <cmath>

#include "battle/GameManager.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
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
    // Target and shooter must both exist here, since they are read at once. savetargetPos has to
    // be set before ResetMe, which aims by it, and b_actionOver is cleared last, so that OnStep
    // starts with everything in place.
    target = intarget;
    whoAtk = shooter;
    _allDamage = allDamage;
    _damageGo_dianCi = dianCi;
    _damageGo_reNeng = reNeng;

    savetargetPos = target->Position();
    b_targetIsMe = target == whoAtk;
    ResetMe();
    b_actionOver = false;
}

// The order counts: GetAI finds the enemyAI that SetHitPositon aims at and the tankAI asked for
// before GetRadius, and LookAt needs the final place and aim. missileProgress and saveDir are not
// put back, and the scale is multiplied onto the one the object already has, so each shot needs a
// fresh copy.
void BulletAI::ResetMe()
{
    GetAI();
    GetSpeed();
    SetHitPositon();
    if (tankAI && atkID == HitKind::blast) GetRadius();
    object->LookAt(hitPositon);
    _boomRangeScale = 1 + buff_bulletRangeUp_Per;
    object->SetLocalScale(object->LocalScale() * _boomRangeScale);
}

void BulletAI::GetAI()
{
    targetBoxCollider = target->Get<engine::BoxCollider>();
    enemyAI = target->Get<EnemyAI>();
    tankAI = whoAtk->Get<TankAI>();
    b_frmEnemy = !tankAI;
    if (!tankAI) return;
    tankPlace = tankAI->myPlace;
    _tankSavedZhenShiDamage = tankAI->GetAllDamage();
}

void BulletAI::GetSpeed()
{
    // With _speed 35 and _runSpeedUp 0.2 it flies at 42. A share of -1 or less gives 0, and
    // CheckStopMove later clears the standing shot away.
    const float speed = _getNewSpeed > 0 ? _getNewSpeed : _speed;
    _runSpeed = std::max(speed * (1 + _runSpeedUp), 0.f);
}

void BulletAI::GetRadius()
{
    // Without a sphere 4.5 is taken, so a range buff of 0.2 makes 5.4.
    const engine::Ref<engine::SphereCollider> sphere = Get<engine::SphereCollider>();
    _boomRange = (sphere ? sphere->radius : 4.5f) * (1 + buff_bulletRangeUp_Per);
}

void BulletAI::SetHitPositon()
{
    const bool b_hitPoint = enemyAI && enemyAI->hitPosition;
    hitPositon = (b_hitPoint ? enemyAI->hitPosition->Position() : savetargetPos) + GameManager::fixY;
    if (b_isMissile || moveID == MoveKind::drop) hitPositon.y = ground;
    // A drop is lifted to 14 above its aim, to y = 7, before missileStartPos and the distance are
    // taken from its place.
    if (!b_isMissile && moveID == MoveKind::drop) object->SetPosition(hitPositon + Vec3(0, dropHeight, 0));

    missileStartPos = object->Position();
    // At t = 0.5 the control point has half the weight, so a missileHeight of 10 lifts the curve 5
    // above the middle. The distance below is kept above zero because MovingMissile divides by it.
    _controlPoint = (missileStartPos + hitPositon) * 0.5f + Vec3(0, missileHeight, 0);
    _totalDistance = std::max(glm::distance(missileStartPos, hitPositon), 0.01f);
}

// ---- each step

void BulletAI::OnStep()
{
    if (b_actionOver) return;
    if (b_targetIsMe) {
        Atk();
        return;
    }
    if (engine::FrameCount() % 5 == 0) {
        if (CheckActionOver()) return;
        CheckStopMove();
        if (b_actionOver) return;
    }

    if (b_isMissile) {
        MovingMissile();
        if (B_TouchGround()) Atk();
        return;
    }
    const float left = MovingTranslate();
    // The way left is squared, so a straight shot lands within 1 unit of its aim. A drop looks at
    // its height alone and lands below y = -6.5.
    if (moveID == MoveKind::straight ? left < 1 : moveID == MoveKind::drop && B_TouchGround()) Atk();
}

// Its battle is over, or nobody is left to be hit. Missiles, drops and bouncing shots still find others.
bool BulletAI::CheckActionOver()
{
    // A straight blast is plain too: it goes without a bang once the target's box is gone.
    const bool b_plain = !b_isMissile && moveID == MoveKind::straight && !pingpongTrue && atkID != HitKind::bounce;
    if (GameManager::_victoryID <= 0 && (targetBoxCollider || !b_plain)) return false;
    StopMoveAndDestory();
    return true;
}

// A shot that gets nowhere would hang in the air until the battle ends.
void BulletAI::CheckStopMove()
{
    // The last marks move on only after enough way was made, so slow creeping adds up from look to
    // look and is not taken for standing still.
    const float moved =
        b_isMissile ? missileProgress - _lastMissileProgress : glm::distance(object->Position(), lastVector3);
    if (moved >= 0.001f) {
        heapStopFrameCount = 0;
        _lastMissileProgress = missileProgress;
        lastVector3 = object->Position();
        return;
    }
    // A missile is removed after 36 looks of 5 frames. Others count by time: a stepLength of 1/60
    // adds 5 a look, so 60 looks make 300, and a stepLength of 0 adds nothing.
    heapStopFrameCount += b_isMissile ? 5 : int(std::lrint(engine::stepLength * 300));
    if (heapStopFrameCount < (b_isMissile ? 180 : 300)) return;

    // "Missile NAME makes no progress, removed"; "shot NAME has stood for 5 seconds, removed".
    engine::LogWarning(b_isMissile ? "导弹 " + object->GetName() + " 进度停滞，已强制删除"
                                   : "子弹 " + object->GetName() + " 停留超过5秒,已强制删除");
    StopMoveAndDestory();
}

float BulletAI::MovingTranslate()
{
    const Vec3 place = engine::MoveToward(object->Position(), hitPositon, _runSpeed * float(engine::stepLength));
    object->SetPosition(place);

    const Vec3 rest = hitPositon - place;
    const float left = glm::dot(rest, rest);
    // The starting value -1 marks it as unset. A square is never negative, so the first step's
    // value stays, for _HunterDamage. Missiles do not pass here and leave it at -1.
    if (saveDir < 0) saveDir = left;
    return left;
}

void BulletAI::MovingMissile()
{
    const float step = _runSpeed * float(engine::stepLength);
    // With _runSpeed 35, stepLength 0.02, missileSpeed 0.7 and a distance of 49, each step adds
    // 0.7 * 0.7 / 49 = 0.01, so the whole way takes about 100 steps.
    missileProgress = std::min(missileProgress + missileSpeed * step / _totalDistance, 1.f);
    object->SetPosition(CalculateQuadBezierPoint(missileProgress));
    // Near the end the point ahead all but meets the missile's own place and would give no
    // direction to turn to.
    if (missileProgress < 0.99f && engine::FrameCount() % 2 == 0) UpdateMissileRotation();
}

// Each time half of the way to where it will fly next.
void BulletAI::UpdateMissileRotation()
{
    const Vec3 ahead = CalculateQuadBezierPoint(std::min(missileProgress + 0.05f, 1.f));
    const engine::Quat now = object->Rotation();
    object->SetRotation(glm::slerp(now, engine::LookAlong(ahead - object->Position(), now), 0.5f));
}

bool BulletAI::B_TouchGround() const
{
    const Vec3 place = object->Position(), rest = hitPositon - place;
    return b_isMissile ? glm::dot(rest, rest) < 0.5f : place.y < ground + 0.5f;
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
