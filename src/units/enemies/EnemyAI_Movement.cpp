// How enemies walk their routes, and what moves them otherwise.
#include "battle/GameManager.h"
#include "battle/field/GetWaypointManager.h"
#include "battle/field/SupplyHome.h"
#include "engine/animation/Animator.h"
#include "engine/animation/Tween.h"
#include "engine/core/Clock.h"
#include "units/enemies/EnemyAI.h"

namespace MyGame {

using engine::stepLength;
using engine::Vec3;

// ---- the route

void EnemyAI::Move()
{
    // An empty route ends here too, since 0 >= 0, so waypoints[_index] below stays in range.
    if (_hp <= 0 || stopMove || flight || _speed == 0 || _index >= int(waypoints.size())) return;
    if (thisIsBoss) BossMoveSpeedSet();

    const Vec3 goal = waypoints[_index]->Position();
    // BossMoveSpeedSet has run by now, so its haste counts in this very step: a _monsterSpeedUp of
    // 1 doubles the way, 0 leaves it as it is.
    const float step = float(stepLength) * _speed * (1 + _monsterSpeedUp);
    const Vec3 place = engine::MoveToward(object->Position(), goal, step);
    object->SetPosition(place);
    if (glm::distance(place, goal) < 0.4f) NextPoint();
}

// The route is a loop. With three points, _index 2 becomes 3, which ends the lap: back to 0,
// placed on the first point, and the home takes the damage. The next Move then stands at its goal
// already and comes here again for _index 1.
void EnemyAI::NextPoint()
{
    if (++_index < int(waypoints.size())) {
        ApplyModelRotation(waypoints[_index]->Position());
        // Turned at once instead of bit by bit in TurnModel, since it has just jumped.
        // ApplyModelRotation must come first, for it sets heading.
        if (_index == 1) model->SetRotation(heading);  // a lap begins
        return;
    }
    _index = 0;
    object->SetPosition(waypoints[0]->Position());
    Action_LapEnds(*this);
    SupplyHome::me->SetDamage(_homeDamage);
}

// A boss that meets nobody hurries.
void EnemyAI::BossMoveSpeedSet()
{
    if (engine::FrameCount() % 60 != 0 || _speed < 0.1f) return;
    const bool b_alone = GameManager::GetRangeTarget(*object, 9, UnitSide::roles).empty();
    _monsterSpeedUp = b_alone ? 1 : 0;
    if (b_alone) GameManager::gameManager->AllTaknRangeUpBossTime();
}

// No role holds it up any more, so it goes on.
void EnemyAI::ResumeWalk()
{
    if (stopMove && listTank.empty() && !IsHelpless()) ToMove();
}

// It keeps its point beside the role until it takes another one, or falls.
void EnemyAI::ToMove()
{
    if (_hp <= 0) return;
    stopMove = startAttack = startToEnmPoint = logdisAtkPlaceTank = false;
    b_searchTank = true;
    _timer = _ratetime;  // its next attack comes at once
    if (_index < int(waypoints.size())) ApplyModelRotation(waypoints[_index]->Position());
    SetTrigger("Run");
}

void EnemyAI::StopMoveAndAtk()
{
    stopMove = true;
    startAttack = false;
    animator->ResetTriggers();
}

// Only notes where to look; TurnModel does the turning. Height is left out, so a higher or lower
// goal doesn't tilt the model.
void EnemyAI::ApplyModelRotation(Vec3 targetPosition)
{
    const Vec3 way = targetPosition - object->Position();
    heading = engine::LookAlong({way.x, 0, way.z}, heading);
    b_turning = true;
}

// It takes a moment to turn.
void EnemyAI::TurnModel()
{
    if (!b_turning || b_flyStart) return;
    const engine::Quat now = model->Rotation();
    // A quaternion and its negative are the same rotation, hence the abs. 0.9999 is about 1.6
    // degrees apart; once closer, the model takes the heading itself, as a fifth of the rest each
    // time would never quite arrive.
    b_turning = std::abs(glm::dot(now, heading)) < 0.9999f;
    model->SetRotation(b_turning ? glm::slerp(now, heading, 0.2f) : heading);
}

void EnemyAI::ClimboutGO()
{
    b_iAmDead = b_climoutDoing = true;
    const Vec3 place = object->Position();
    object->SetPosition({place.x, 20, place.z});
    engine::Tween::Move(*object, engine::Axis::y, place.y, 2).Then(*this, [this] { ClimboutOver(); });
}

void EnemyAI::ClimboutOver()
{
    b_climoutDoing = false;
    b_iAmDead = _hp <= 0;  // a mine may have met it on its way down
}

// ---- pushed

void EnemyAI::Call_JituiAtk(engine::Object& towards, float _jituiStunTime, float _dis)
{
    ApplyModelRotation(towards.Position());
    ClearMyAction();
    Land();
    const Vec3 entry = GetWaypointManager::me->monsterCreatPoint->Position();
    // At a speed of 8 * _dis for 0.2 it goes about 1.6 * _dis: some 3.2 for a _dis of 2, less if
    // the entry is nearer. It keeps its own height.
    MoveToPosition({entry.x, object->Position().y, entry.z}, 0.2f, _dis * 8);
    if (_jituiStunTime > 0) DelayStun(0.2f, _jituiStunTime);
}

void EnemyAI::DelayStun(float delayTime, float _stunTime)
{
    Delay(delayTime, [=, this] { SetSlow(0, _stunTime, false); });
}

void EnemyAI::MoveToPosition(Vec3 goal, float seconds, float speed)
{
    // A push under way isn't replaced: the first one keeps its goal, speed and time.
    if (moveForce) return;
    Land();
    gotoPosition = goal;
    moveForceTime = 0;
    moveForceMaxTime = seconds;
    _forceMoveSpeed = speed;
    moveForce = true;
}

// It forgets whom it fights.
void EnemyAI::ClearMyAction()
{
    ResetGetPont();
    listTank.clear();
    StopMoveAndAtk();
    CheckHaveAtkTarget();
}

void EnemyAI::MoveToPositionUpdate()
{
    if (!moveForce) return;
    stopMove = true;
    startAttack = false;
    const Vec3 place = engine::MoveToward(object->Position(), gotoPosition, float(stepLength) * _forceMoveSpeed);
    object->SetPosition(place);

    moveForceTime += float(stepLength);
    // Ends by time or by arrival within 0.5, whichever comes first.
    if (moveForceTime <= moveForceMaxTime && glm::distance(place, gotoPosition) > 0.5f) return;
    moveForce = false;
    CheckHaveAtkTarget();
}

}  // namespace MyGame
