// Holding enemies up, going after them, and the way back to the slot. Only on the battlefield.
#include <algorithm>

#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "battle/IdleModeManager.h"
#include "battle/field/EnemyOpen.h"
#include "battle/field/GetWaypointManager.h"
#include "battle/field/MapCube.h"
#include "engine/animation/Animator.h"
#include "engine/animation/Tween.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/physics/Collider.h"
#include "ui/AudioControl.h"
#include "units/enemies/EnemyAI.h"
#include "units/roles/TankAI.h"

namespace MyGame {

using engine::Vec3;
// Speeds and timers below are per second, so they are multiplied by this or add it up once a step.
constexpr float step = float(engine::stepLength);

static bool IsAlive(const engine::Ref<EnemyAI>& enemy) { return enemy && enemy->_hp > 0 && !enemy->b_iAmDead; }

// ---- drawing enemies

// An enemy that goes for another role is never drawn away.
void TankAI::ToTaunt()
{
    if (!PlaceInGround()) return;
    // Counted once and then carried along by hand, which saves going through the whole list for
    // each enemy drawn.
    int drawn = AttackMeCount();
    for (size_t i = 0; i < enemylist.size() && drawn < MostAttackers(); ++i) {
        const engine::Ref<EnemyAI> enemy = EnemyOf(enemylist[i]);
        // ForceToTaunt would quietly refuse an enemy that has a goal, and drawn would still go up.
        if (!IsAlive(enemy) || !enemy->listTank.empty()) continue;
        if (!GameManager::InMyDir(*model, *enemy->object, _radiusSave)) continue;
        ForceToTaunt(*enemy);
        ++drawn;
    }
}

void TankAI::FirstTaunt()
{
    if (PlaceInGround()) ToTaunt();
}

void TankAI::ForceToTaunt(EnemyAI& enemy)
{
    if (!enemy.listTank.empty()) return;
    // Must come before the search, so that the enemy already has this role on its list when it
    // looks.
    enemy.listTank.push_back(myCollider);
    enemy.ToSearchTank();
}

// The list must not be empty. StandAndFight keeps to that, as it runs only with enemies in the
// list.
void TankAI::ForceTuantOne()
{
    if (const engine::Ref<EnemyAI> first = EnemyOf(enemylist.front())) ForceToTaunt(*first);
}

void TankAI::UPTaunt()
{
    _timerTaunt += step;
    // The faster the game, the shorter the wait: at a time scale of 2 it is 0.75.
    if (_timerTaunt <= 1.5f / engine::TimeScale()) return;
    _timerTaunt = 0;
    ToTaunt();
}

bool TankAI::HoldsUp(const BodyBox& body) const
{
    // An enemy in enemylist is merely near. It is held up only if this role's collider is in its
    // own listTank.
    const engine::Ref<EnemyAI> enemy = EnemyOf(body);
    return enemy && std::ranges::find(enemy->listTank, myCollider) != enemy->listTank.end();
}

int TankAI::AttackMeCount() const
{
    return int(std::ranges::count_if(enemylist, [this](const BodyBox& body) { return HoldsUp(body); }));
}

bool TankAI::AttackMeCountMax() const { return AttackMeCount() >= MostAttackers(); }

bool TankAI::AttakMeCountMaxAndAllIsAtking() const
{
    const auto isTaken = [](const engine::Object* place) {
        return place->LocalPosition().x == GameManager::moveTo5000.x;
    };
    // enemyPoint is tested first, as its children are read last. Without it the answer is no.
    return enemyPoint && AttackMeCountMax() &&
           std::ranges::count_if(enemyPoint->Children(), isTaken) >= MostAttackers();
}

void TankAI::ForceRemoveTaunt()
{
    for (const BodyBox& body : enemylist) {
        if (!HoldsUp(body)) continue;
        EnemyAI& enemy = *EnemyOf(body);
        // The order counts: the place is given back first, then the role is taken off the list,
        // and only then does the enemy search, or it would find this role again. The search must
        // not change enemylist, which is being walked through.
        enemy.ResetGetPont();
        std::erase(enemy.listTank, myCollider);
        enemy.ToSearchTank();
    }
}

void TankAI::RemoveMeFromEnemy()
{
    // The test also does work: it takes this role off the enemy's list, and drops from enemylist
    // those enemies that did not have it there.
    std::erase_if(enemylist, [this](const BodyBox& body) {
        const engine::Ref<EnemyAI> enemy = EnemyOf(body);
        return enemy && std::erase(enemy->listTank, myCollider) == 0;
    });
}

// Some enemy near has it for its first goal.
bool TankAI::EnemyTargetToMe() const
{
    for (const BodyBox& body : GameManager::GetRangeTarget(*object, GameManager::_tauntRange, UnitSide::enemies)) {
        const engine::Ref<EnemyAI> enemy = EnemyOf(body);
        // Only the first in the list counts. An enemy that has this role further back is busy with
        // another one.
        if (IsAlive(enemy) && !enemy->listTank.empty() && enemy->listTank.front() == myCollider) return true;
    }
    return false;
}

// ---- each step

void TankAI::Update_Move()
{
    if (!b_canMove || !GameManager::b_startBattle || DeadHp()) return;
    if (!enemylist.empty()) {
        StandAndFight();
        return;
    }
    // Looking around costs time, and nothing is lost by a few frames.
    if (engine::FrameCount() % 5 == 0) FindWayToGo();
    if (targetEnemy)
        Chase();
    else
        GoBack();
}

void TankAI::StandAndFight()
{
    FixOverlapping_Update();
    // After the fight the full wait starts again before the role goes back to its slot.
    b_backWaitOver = false;
    _timerBackWait = 0;
    // True only on the first step after walking, because DoIdle below changes the action.
    if (saveActionName != "Move") return;

    // Only once: one that will not come would stop again and again.
    if (!EnemyOneIsAttaking() && !EnemyTargetToMe()) ForceTuantOne();
    // A full timer makes the next attack due now, so the walk costs no extra wait.
    _timer = _ratetime;
    DoIdle();
}

bool TankAI::EnemyOneIsAttaking() const
{
    const engine::Ref<EnemyAI> first = EnemyOf(enemylist.front());
    return first && !first->listTank.empty();
}

void TankAI::FindWayToGo()
{
    // First of all, so that no distance is measured to a dead target. A target for which EnemyOf
    // finds no living enemy, such as a partner, is dropped here and chosen anew.
    CheckEnmeyDead();
    constexpr float leash = 12.5f;
    // Measured from the slot, not from the role, so it cannot be lured away step by step. The
    // leash is longer than the widest search of 10.8, or a target just found could be dropped at
    // the next look.
    if (targetEnemy && glm::distance(targetEnemy->object->Position(), myMapcubeV3) > leash) targetEnemy = nullptr;
    if (!targetEnemy) targetEnemy = GetMovingTarget();
    if (!targetEnemy) targetEnemy = GetMovingGorundTank();
    b_enemyComes = EnemyTargetToMe();
}

void TankAI::Chase()
{
    // A chase also makes the wait before the way back due again.
    b_backWaitOver = false;
    GameManager::LookAtTarget(model, targetEnemy->object, true);
    WalkTo(targetEnemy->object->Position(), 0.6f);
}

void TankAI::GoBack()
{
    constexpr float arrived = 0.35f;
    if (glm::distance(object->Position(), myMapcubeV3) <= arrived) {
        // If a skill is used here, the role must not be forced into idling, which would end the
        // skill time.
        if (b_skillTime && AlwaysUseSkill()) return;
        // Turns only on arrival, since DoIdle_Force sets the action to Idle right after.
        if (saveActionName != "Idle") LookToEnemyPoint();
        DoIdle_Force();
        return;
    }
    // While an enemy is coming, the second test is not reached and the wait does not run on.
    if (b_enemyComes || B_BackButWaitTime()) {
        DoIdle();
        return;
    }
    GameManager::LookAtTarget(model, myMapCube->object, true);
    WalkTo(myMapcubeV3, arrived);
}

bool TankAI::B_BackButWaitTime()
{
    // Once the wait is over it stays over, or the role would stop again on its way. A fight or a
    // chase resets it.
    if (b_backWaitOver) return false;
    _timerBackWait += step;
    if (_timerBackWait < B_WaitOverGoBack()) return true;
    _timerBackWait = 0;
    b_backWaitOver = true;
    return false;
}

float TankAI::B_WaitOverGoBack() { return SaveManager::me->levelMode == LevelMode::Season ? 3 : 8; }

void TankAI::WalkTo(Vec3 goal, float near)
{
    const Vec3 way = goal - object->Position();
    const float distance = glm::length(way);
    // Also keeps the division below from being by zero, since near is above zero in both calls.
    if (distance <= near) return;
    // The enemy is on its way here, so the role lets it come and does not walk to meet it.
    if (b_enemyComes) {
        DoIdle();
        return;
    }
    Translate(way / distance);
    DoMove();
}

void TankAI::Translate(Vec3 direction)
{
    constexpr float speed = 3;
    StepTo(object->Position() + direction * speed * step);
}

// Around the roles on the bench, who stand still. The height stays that of the slot.
void TankAI::StepTo(Vec3 place)
{
    constexpr float apart = 1.5f;  // two of them leave a way between them on every map
    // Set before the distances are taken, so a goal at another height cannot lift or sink the
    // role.
    place.y = myMapcubeV3.y;
    for (const engine::Ref<TankAI>& partner : GameManager::list_inBattleTanks) {
        if (!partner || partner->b_canMove || partner->IAmHideTank()) continue;
        const Vec3 there = partner->myMapcubeV3;
        if (glm::distance(place, there) >= apart) continue;
        const Vec3 aside{0.01f, 0, 0.01f};  // or whoever comes straight on would get stuck
        // Puts the place on the edge of a circle of 1.5 around the slot. The small offset also
        // gives a direction when both places are the same, where there would be nothing to
        // normalize.
        place = there + apart * glm::normalize(place - there + aside);
    }
    object->SetPosition(place);
}

void TankAI::DoMove()
{
    if (saveActionName != "Move" && !b_skillTime) SetAction("Move");
}

void TankAI::DoIdle()
{
    // An attack or a skill is left to play out. DoIdle_Force is the one that cuts them short.
    if (b_skillTime || saveActionName == "Atk" || saveActionName == "Skill1" || saveActionName == "Idle") return;
    ResetTriggerAll();
    IdleAction();
}

void TankAI::DoIdle_Force()
{
    if (saveActionName == "Idle") return;
    // Has to come before the new action, so that a skill is properly ended before idling starts.
    if (b_skillTime) EndNextToIdle();
    ResetTriggerAll();
    IdleAction();
    _timer = _ratetime;
}

// ---- where to go

void TankAI::CheckEnmeyDead()
{
    if (!IsAlive(EnemyOf(targetEnemy))) targetEnemy = nullptr;
}

BodyBox TankAI::GetMovingTarget() const
{
    // Rings around the slot, from the inside out, so a near enemy goes before a far one.
    for (float radius : {3.6f, 7.2f, 10.8f}) {
        const BodyBoxes near = GameManager::GetRangeTarget(myMapcubeV3, radius, UnitSide::enemies);
        for (const BodyBox& body : near)
            if (IsAlive(EnemyOf(body))) return body;
        // If there are bodies in this ring but none alive, this look ends here and the wider rings
        // are not searched.
        if (!near.empty()) return nullptr;
    }
    return nullptr;
}

// A partner that fights a boss alone.
BodyBox TankAI::GetMovingGorundTank() const
{
    for (const engine::Ref<TankAI>& partner : GameManager::list_inBattleTanks) {
        if (!partner || partner == engine::Ref(*this) || partner->IAmHideTank() || !partner->b_canMove) continue;
        // Exactly one enemy: with more of them the partner is not fighting the boss alone.
        if (partner->DeadHp() || partner->_myLine == jumpingRole || partner->enemylist.size() != 1) continue;
        const engine::Ref<EnemyAI> enemy = EnemyOf(partner->enemylist.front());
        // Gives the partner's collider, not the boss, so the role walks up to the partner.
        if (enemy && (enemy->thisIsBoss || enemy->b_isSuperBoss)) return partner->myCollider;
    }
    return nullptr;
}

// Fighting roles keep a little distance: sideways, or the hindmost steps back.
void TankAI::FixOverlapping_Update()
{
    constexpr float apart = 2;
    for (const engine::Ref<TankAI>& partner : GameManager::list_inBattleTanks) {
        if (!partner || partner == engine::Ref(*this) || !partner->b_canMove || partner->enemylist.empty()) continue;
        if (partner->DeadHp() || partner->IAmHideTank()) continue;
        const Vec3 here = object->Position(), there = partner->object->Position();
        if (glm::distance(here, there) >= apart) continue;

        // The role whose slot is further back gives way by itself, and the partner is not moved
        // here.
        if (B_MyMapcubeIsForward(*partner)) {
            StepTo(here - object->Forward() * step * 1.5f);
            continue;
        }
        // Away from each other: with the partner at the smaller x, this role goes to its right and
        // the partner the same distance the other way.
        const Vec3 aside = object->Right() * step * 3.f * (there.x < here.x ? 1.f : -1.f);
        StepTo(here + aside);
        partner->StepTo(there - aside);
    }
}

bool TankAI::B_MyMapcubeIsForward(const TankAI& other) const
{
    constexpr float oneRow = 3.5f;
    // With slots at z -6 and -2 the difference is 4, so the other one is a row ahead.
    return other.myMapcubeV3.z - myMapcubeV3.z > oneRow;
}

// ---- coming onto the field

// From the bench to the road and back, it also takes on the ways of its new place.
void TankAI::SaveNowPlacePosition()
{
    myMapcubeV3 = myMapCube->object->Position();
    b_canMove = PlaceInGround();
    targetEnemy = nullptr;
    ShowBarByPlace();
    // A role that was walking to its old slot has to stop. In any other action it is left as it
    // is.
    if (saveActionName != "Move") return;
    LookToEnemyPoint();
    DoIdle();
}

void TankAI::LookToEnemyPoint()
{
    if (GetWaypointManager::me) GameManager::LookAtTarget(model, GetWaypointManager::me->monsterCreatPoint, true);
}

void TankAI::PlayJunmIn()
{
    if (!firstCreat) StartRoutine(JumpIn());
}

engine::Routine TankAI::JumpIn()
{
    b_jumpInDoing = true;
    // Only the parent of the model drops from 8 to 1. The role's own object stays in its slot, so
    // distances are right during the jump.
    engine::Object& holder = *model->Parent();
    holder.SetLocalPosition({0, 8, 0});
    engine::Tween::MoveLocal(holder, engine::Axis::y, 1, 0.3f);
    co_await engine::Seconds(0.3f);
    if (!myAnimator->IsInitialised()) {
        // Cleared before the role is taken off the field, as the end of the routine is not reached
        // on this path.
        b_jumpInDoing = false;
        myMapCube->DestroyTank();
        engine::LogError("!animator.isInitialized");
        co_return;
    }
    myAnimator->Play("JumpIn");
    if (tankTalkAudio) AudioControl::me->GoAuodio(tankTalkAudio);
    if (IdleModeManager::b_inBattle) AudioControl::me->GoGUIAudio("placeTank");  // the lobby has that sound, too
    CreatEffect("Effect_EF_ready_JumpInBattle", 2, model->Position());
    co_await engine::Seconds(0.5f);
    b_jumpInDoing = false;
}

void TankAI::AWSaveEnmeyPointV3()
{
    if (!enemyPoint) return;
    // Adds to the list without clearing it, so call it once. A second call would make
    // RebackEnmeyPoints ask for children that do not exist.
    for (const engine::Object* point : enemyPoint->Children()) dic_enemyPoint.push_back(point->LocalPosition());
}

void TankAI::RebackEnmeyPoints()
{
    // Goes by index, so the children must keep their order. Without an enemyPoint the list is
    // empty and nothing is touched.
    for (size_t i = 0; i < dic_enemyPoint.size(); ++i) enemyPoint->Child(int(i))->SetLocalPosition(dic_enemyPoint[i]);
}

}  // namespace MyGame
