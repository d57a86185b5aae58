/*
 * Moves a robot that carries a mine, either a skeleton walking a route backwards or a rocket
 * falling on an enemy. AwakeResetMy comes first, then the type and position are set, then
 * OtherResetMy picks the route or target by them. OnStep does the moving. The mine does the damage
 * and calls Dead after its blast, which hands the robot back to the pool.
 */
#include "battle/effects/RobotAI.h"

#include <algorithm>

#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "battle/effects/Mine.h"
#include "battle/field/GetWaypointManager.h"
#include "content/BattlePool.h"
#include "engine/animation/Animator.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "units/enemies/EnemyAI.h"

namespace MyGame {

using engine::Vec3;

const engine::Class<RobotAI> RobotAI::listed =
    engine::Class<RobotAI>("RobotAI").Field("model", &RobotAI::model).Field("myMine", &RobotAI::myMine);

void RobotAI::OnCreated() { myMine->robotGameObj = *this; }

// Undoes what Dead left behind, a speed of 0 and the stop. It also makes the robot a skeleton, so
// a rocket's type has to be set after this call.
void RobotAI::AwakeResetMy()
{
    b_stopMove = false;
    _myTypeID = RobotType::skeleton;
    _speed = 6;
    _time = 0;
    _index = 0;
    myMine->RestMe();
}

void RobotAI::OtherResetMy()
{
    if (_myTypeID == RobotType::skeleton)
        ChooseRoute();
    else
        ChooseEnemy();
}

// Never the last of several.
static int AnyBut(size_t count) { return engine::RandomInt(0, std::max(int(count) - 1, 1)); }

// ---- a skeleton

void RobotAI::ChooseRoute()
{
    const std::vector<Route>& routes = GetWaypointManager::me->routeList;
    int route = EnemyRoute();
    if (route < 0 || route >= int(routes.size())) route = AnyBut(routes.size());
    // The empty list is asked about first: without routes AnyBut still gives 0, which would be no
    // valid index.
    if (routes.empty() || routes[route].empty()) {
        Dead();
        return;
    }
    waypoints = routes[route];
    // It joins the route at the point nearest to where it stands and counts down from there: from
    // point 3 it walks 3, 2, 1, 0.
    const auto nearest = std::ranges::min_element(
        waypoints, {}, [&](const auto& point) { return glm::distance(point->Position(), object->Position()); });
    _index = int(nearest - waypoints.begin());
    GameManager::LookAtTarget(model, *nearest, false);
}

// One that an enemy walks, -1 when there is none.
int RobotAI::EnemyRoute()
{
    const auto& taken = GameManager::dic_enmInsID_routeID;
    return taken.empty() ? -1 : std::next(taken.begin(), AnyBut(taken.size()))->second;
}

// ---- a rocket

void RobotAI::ChooseEnemy()
{
    std::vector<engine::Ref<EnemyAI>> alive;
    for (const engine::Ref<EnemyAI>& enemy : GameManager::gameManager->allEnemys)
        if (enemy && enemy->IsInBattle()) alive.push_back(enemy);
    if (alive.empty()) {
        Dead();
        return;
    }
    constexpr float high = 14;
    // The target is a place, not the enemy: the rocket falls straight down from 14 units above it,
    // even if the enemy walks on.
    endPos = alive[AnyBut(alive.size())]->object->Position();
    object->SetPosition(endPos + Vec3(0, high, 0));
}

// ---- each step

void RobotAI::OnStep()
{
    if (b_stopMove || SaveManager::gamePause) return;

    if (_myTypeID == RobotType::skeleton) {
        Walk();
    } else if (StepToward(endPos)) {
        // Stopping here keeps later steps from marking the mine again; it blows up in its own
        // frame call.
        b_stopMove = true;
        myMine->onMine = true;
    }
}

// Against the enemies' way. At its end it waits a while for one.
void RobotAI::Walk()
{
    constexpr float patience = 5;
    // Below 0 the route is done. The mine can still be touched during the wait; after 5 game
    // seconds the robot leaves without a blast.
    if (_index < 0) {
        _time += float(engine::stepLength);
        if (_time >= patience) BattlePool()->GiveBack(object);
        return;
    }
    if (!StepToward(waypoints[_index]->Position())) return;

    if (--_index >= 0)
        GameManager::LookAtTarget(model, waypoints[_index], false);
    else
        engine::Animator::Fire(*model, "Idle");
}

bool RobotAI::StepToward(Vec3 goal)
{
    // The step is cut off at the goal, so it cannot overshoot. At speed 6 a step of 0.02 seconds
    // covers 0.12 units.
    object->SetPosition(engine::MoveToward(object->Position(), goal, _speed * float(engine::stepLength)));
    return glm::distance(object->Position(), goal) < 0.2f;
}

void RobotAI::Dead()
{
    engine::Animator::Fire(*model, "Dead");
    _speed = 0;
    b_stopMove = true;
    BattlePool()->GiveBack(object);
}

}  // namespace MyGame
