// Whom a shot is for: a rule finds the main target, then a pattern lists all who get a shot of their own.
#include <algorithm>
#include <ranges>

#include "battle/GameManager.h"
#include "battle/field/MapCube.h"
#include "data/Layers.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/physics/Physics.h"
#include "engine/text/Numbers.h"
#include "ui/UIManager.h"
#include "units/enemies/EnemyAI.h"
#include "units/roles/TankAI.h"

namespace MyGame {

using engine::Vec3;

// Marks "no place found" in GetMinHpLine, so it has to stay above any real place in tankList.
constexpr int nobody = 999;

// Fires one volley. FindTarget sets oneTarget, FillShootList turns it into the list of receivers,
// and both may change the kind of the shot on the way. If either returns false, the volley ends
// before any light, sound, bullet or healing. The passives of a skill must be in place before the
// call, because the bullets copy them here.
void TankAI::SetTargetAndShoot(int triggerID, ShotKind kind)
{
    shootList.clear();
    Shot shot{.triggerID = triggerID, .kind = kind};
    if (!FindTarget(GetTarget(triggerID), shot)) return;
    if (!FillShootList(GetTarget(triggerID), GetAtkMode(triggerID), shot)) return;

    // Taken only now, since both steps above may have changed atkID.
    bullet_AtkID = shot.atkID;
    ShowShot(shot);
    Call_TalentBuff_ErCiShangH();
    // The list may hold a null, for example when firstEnemy found nobody and the pattern added
    // oneTarget all the same. Light and sound have come by then, but no bullet is made.
    for (const BodyBox& body : shootList)
        if (body) SetDataToBullet(body, shot);
    DevBuffAtk_LingDZZ();
    HealAllPartner();
}

// ---- the rule and the pattern

Target TankAI::GetTarget(int triggerID) const
{
    const Target target = triggerID == 0 ? weaTarget : SlotOf(triggerID).target;
    // weaponTarget means "the same as the weapon". If the weapon says so itself, firstEnemy ends
    // the circle, so callers never get weaponTarget back.
    if (target != Target::weaponTarget) return target;
    return weaTarget == Target::weaponTarget ? Target::firstEnemy : weaTarget;
}

AttackMode TankAI::GetAtkMode(int triggerID) const
{
    const AttackMode mode = triggerID == 0 ? weaAtkMode : SlotOf(triggerID).atkMode;
    // Resolved like the target above, with a single target as the last resort.
    if (mode != AttackMode::weaponMode) return mode;
    return weaAtkMode == AttackMode::weaponMode ? AttackMode::one : weaAtkMode;
}

// ---- the main target. False: nobody is shot at.

bool TankAI::FindTarget(Target rule, Shot& shot)
{
    GameManager& field = *GameManager::gameManager;
    const BodyBoxes& targets = *targetlist;
    // An enemy close to home goes before the rule's own choice. That choice is passed as a
    // function, so its search runs only when nobody is near home.
    const auto nearHomeOr = [&](auto otherwise) {
        const BodyBox nearHome = field.GetInBattleNearHome(enemylist);
        return nearHome ? nearHome : otherwise();
    };
    const auto forPartners = [&] {
        shot.atkID = HitKind::aimedAt;
        shot.kind = ShotKind::partner;
    };

    // Without this, a rule that finds nobody would leave the target of the last volley in place.
    oneTarget = nullptr;
    switch (rule) {
        case Target::firstEnemy:
            if (!targets.empty()) oneTarget = nearHomeOr([&] { return targets.front(); });
            return true;
        case Target::longDisEnemy:
            // Unlike firstEnemy, which goes on with an empty target, this rule calls the whole
            // volley off.
            if (targets.empty()) return false;
            oneTarget = nearHomeOr([&] { return GameManager::GetLongDisTarget(*object, targets, enemylist); });
            return true;
        case Target::nearDisEnemy:
            oneTarget = nearHomeOr([&] { return GameManager::GetNearDisTarget(*object, targets, enemylist); });
            return true;
        case Target::me:
            oneTarget = myNoOnBoxC;
            forPartners();
            return true;
        case Target::partnerMinHp: {
            // Removing it first keeps the role from being listed twice. As the last entry it loses
            // every tie, because GetMinHpLine moves on only for a strictly lower share.
            std::erase(tankList, myNoOnBoxC);
            tankList.push_back(myNoOnBoxC);  // itself last
            const int line = GetMinHpLine();
            oneTarget = line != nobody ? tankList[size_t(line)] : myNoOnBoxC;
            forPartners();
            return true;
        }
        case Target::partnerAllGround:
            // oneTarget stays empty here; under the myRange pattern AddGroundPartners finds the
            // receivers.
            forPartners();
            return true;
        case Target::randomOneEnemy:
            oneTarget = GetRandomOneTarget();
            return true;
        case Target::longDisInBattleEnemy:
            oneTarget = nearHomeOr([&] { return field.GetInBattleLongDisEnemy(*object); });
            // The jump happens before the list is filled, so patterns that measure from the role
            // start at its new place.
            if (oneTarget && _myLine == jumpingRole) JumpOnto(*oneTarget->object);
            return true;
        default:
            if (!targets.empty()) oneTarget = targets.front();
            return true;
    }
}

void TankAI::JumpOnto(const engine::Object& target)
{
    ForceRemoveTaunt();
    object->SetPosition(target.Position());
}

BodyBox TankAI::GetRandomOneTarget() const
{
    BodyBoxes alive;
    // Gathered first and drawn afterwards, so that each enemy that qualifies has one entry in the
    // draw.
    for (const engine::Ref<EnemyAI>& enemy : GameManager::gameManager->allEnemys)
        if (enemy && enemy->IsInBattle() && enemy->object->IsActive()) alive.push_back(enemy->MyBox());
    return alive.empty() ? nullptr : alive[engine::RandomInt(0, int(alive.size()))];
}

// The place in tankList of the one with the lowest share of its hit points.
int TankAI::GetMinHpLine() const
{
    int weakest = nobody;
    float least = 0;
    for (size_t i = 0; i < tankList.size(); ++i) {
        const engine::Ref<TankAI> partner = TankOf(tankList[i]);
        if (!partner || partner->IAmHideTank()) continue;
        // The first partner on the field is taken whatever its share; later ones need a lower one.
        // Shares of 0.7, 0.4 and 0.4 give place 1.
        if (weakest != nobody && partner->RemainPerHP() >= least) continue;
        weakest = int(i);
        least = partner->RemainPerHP();
    }
    return weakest;
}

// ---- all who get a shot. False: nobody does.

bool TankAI::FillShootList(Target rule, AttackMode mode, Shot& shot)
{
    const BodyBoxes& targets = *targetlist;
    switch (mode) {
        case AttackMode::one:
            shootList.push_back(oneTarget);
            // Splitting adds enemies, which has no place in a shot meant for these partner rules.
            if (rule != Target::partnerMinHp && rule != Target::partnerAllGround) CheckAtkAddOne();
            return true;
        case AttackMode::targetRange:
        case AttackMode::pingPong:
            // Only the main target and possible splits are listed; atkID tells the bullet whether
            // it is a blast or a bounce.
            shot.atkID = mode == AttackMode::pingPong ? HitKind::bounce : HitKind::blast;
            shootList.push_back(oneTarget);
            CheckAtkAddOne();
            return true;
        case AttackMode::myRange:
            // The rule decides who is meant by everybody in range: partners on the ground, the
            // role with its tankList, or all current targets.
            if (rule == Target::partnerAllGround) {
                AddGroundPartners();
            } else if (rule == Target::me) {
                shootList = tankList;
                shootList.push_back(myNoOnBoxC);
            } else {
                if (targets.empty()) return false;
                shootList = targets;
            }
            return true;
        case AttackMode::inLine:
            GetLineRangeEnemy();
            // With nobody in the line the volley is called off, whereas the sector pattern below
            // goes on even if its list stays empty.
            return !shootList.empty();
        case AttackMode::sectorRange:
            if (targets.empty()) return false;
            for (const BodyBox& body : targets)
                if (body && GameManager::SectorAttack(*body->object, *model, 120, 2 * _radiusSave))
                    shootList.push_back(body);
            return true;
        case AttackMode::allPartner:
            // The pattern makes this a partner shot by itself, since a rule such as firstEnemy
            // leaves the shot aimed at enemies.
            shot.atkID = HitKind::aimedAt;
            shot.kind = ShotKind::partner;
            for (const engine::Ref<TankAI>& partner : GameManager::list_inBattleTanks)
                if (partner && !partner->IAmHideTank()) shootList.push_back(partner->myCollider);
            shootList.push_back(myNoOnBoxC);
            return true;
        case AttackMode::allEnemys:
            AddAllEnemys();
            return true;
        default:
            return true;
    }
}

void TankAI::AddAllEnemys()
{
    const auto& all = GameManager::gameManager->allEnemys;
    // With no enemies listed this may add a null, which the firing loop passes over.
    if (all.empty()) shootList.push_back(oneTarget);
    for (const engine::Ref<EnemyAI>& enemy : all) {
        if (!enemy) continue;
        if (enemy->IsInBattle())
            shootList.push_back(enemy->MyBox());
        else if (enemy->b_iamSunmon)  // "This summoned one cannot count as an enemy on the field."
            engine::Log("该召唤物无法被认为全场敌人 enemy.b_iAmDead = " + engine::PrintNumber(enemy->b_iAmDead) +
                        ", enemy.b_iAmHide = " + engine::PrintNumber(enemy->b_iAmHide));
    }
}

// It counts itself twice when it stands among them, and gets both shots.
void TankAI::AddGroundPartners()
{
    for (const engine::Ref<MapCube>& slot : GameManager::gameManager->mapCubeList) {
        // An empty place on the map has no role, so it falls out at the next check.
        const engine::Ref<TankAI> partner = slot ? slot->tankAI : nullptr;
        if (partner && partner->PlaceInGround() && !partner->IAmHideTank()) shootList.push_back(partner->myNoOnBoxC);
    }
    shootList.push_back(myNoOnBoxC);
}

// A line ahead, so high that it meets the first enemy's body.
void TankAI::GetLineRangeEnemy()
{
    static const Vec3 v3Fix08(0, 0.8f, 0);
    const Vec3 from = model->Position();
    Vec3 up = v3Fix08;
    if (B_HaveEnemyInMyRange()) {
        const engine::Ref<EnemyAI> first = EnemyOf(enemylist.front());
        if (!first) return;
        // The line starts 1 above the enemy's hit point: with the model at height 0.5 and the hit
        // point at 2.5, up.y is 3 and the start lies at 3.5. Without an enemy in range it starts
        // 0.8 above the model.
        up.y = (first->hitPosition ? first->hitPosition : first->object)->Position().y - from.y + 1;
    }
    const engine::Physics::Ray line{from + up, model->Forward(), _radiusSave + 1};
    constexpr int mostInLine = 10;
    // The line follows the way the model faces, reaches 1 beyond the radius and asks for ten hits
    // at most, from the enemy layer alone.
    for (const engine::Physics::RayHit& hit :
         engine::Physics::Along(line, engine::Layers::Mask(engine::Layers::Enemy), mostInLine))
        shootList.push_back(hit.collider->Get<engine::BoxCollider>());
}

// Talents and skills split a shot: others near the first enemy get one too.
void TankAI::CheckAtkAddOne()
{
    const struct {
        const char* name;
        float chance;
        int shots;
    } splits[] = {{"AtkOtherOne", _buff_atkOtherOne, 1},
                  {"AtkOtherOne_Talent", _devBuff_FenLieSamllPer, 1},
                  {"FenLieDPer", _devBuff_FenLieDPer, 2}};

    for (const auto& split : splits) {
        // Each split has its own draw, so all three may succeed and add up to four shots. An enemy
        // in range is required because the search below starts from enemylist.front().
        if (split.chance <= 0 || !B_HaveEnemyInMyRange() || !TryActivateSkill(split.name, split.chance)) continue;
        TextAniTalent("L_fenlie");
        // Each enemy found is added at once, so the second search of a double split can't return
        // the same one.
        for (int shot = 0; shot < split.shots; ++shot)
            if (const BodyBox next = GetIsFenLieNextRangeOne()) shootList.push_back(next);
    }
}

// The next enemy near the first one that gets no shot yet.
BodyBox TankAI::GetIsFenLieNextRangeOne() const
{
    constexpr float nearFirst = 10;
    const BodyBoxes targetFirstRangeEnemys =
        GameManager::GetRangeTarget(*enemylist.front()->object, nearFirst, UnitSide::enemies);
    // The first target is skipped as the main one. Of the rest, the earliest in targetlist that
    // stands near the first enemy and isn't yet in shootList wins, not the closest.
    for (const BodyBox& body : *targetlist | std::views::drop(1)) {
        const auto isIn = [&](const BodyBoxes& list) { return std::ranges::find(list, body) != list.end(); };
        if (body && isIn(targetFirstRangeEnemys) && !isIn(shootList)) return body;
    }
    return nullptr;
}

// ---- whether there is anybody to shoot at

bool TankAI::CheckListError()
{
    // This comes first, because a front entry that no longer exists would still make the list look
    // filled. True means there is nobody to shoot at, and the role has already gone back to its
    // ready state.
    FixTargetList();
    if (AlwaysUseSkill() || !targetlist->empty()) return false;
    ResetTriggerAll();
    ToReady();
    return true;
}

void TankAI::FixTargetList()
{
    // Only the front entry is tested, which keeps the check cheap; a null further back stays until
    // it moves up.
    if (!targetlist->empty() && !targetlist->front()) UIManager::UpdateList(*targetlist);
}

bool TankAI::EnemyHpIsZero() const
{
    // The answer concerns enemylist only; while targetlist points to another list it is false.
    if (targetlist != &enemylist || !B_HaveEnemyInMyRange()) return false;
    const engine::Ref<EnemyAI> first = EnemyOf(enemylist.front());
    return first && (first->b_iAmDead || first->_hp <= 0);
}

bool TankAI::HaveEnemyOrIsBuff() const { return AlwaysUseSkill() || B_HaveEnemyInMyRange(); }

// ---- turning toward the target

void TankAI::LookAtTargetUpdate()
{
    if (b_freeze || DeadHp() || receivedTankData.b_isNotAtk) return;
    _lookTime += float(engine::stepLength);
    const bool targetLong = weaTarget == Target::longDisEnemy;
    const float _lookTimeMax = targetLong ? 0.1f : 0.04f;
    // Turning is spaced out, and less so at higher game speed: at scale 1 the wait is 0.04 / 0.8 =
    // 0.05, or 0.125 for a role that aims far, and at scale 2 it is half of that.
    if (_lookTime <= _lookTimeMax / (engine::TimeScale() * 0.8f)) return;
    _lookTime = 0;

    // A role that has no target or aims at itself still turns toward an enemy. One that aims far
    // skips this, as it looks for its target anew below.
    if (!targetLong && (!oneTarget || oneTarget == myNoOnBoxC)) {
        NorMomalLook();
        return;
    }
    BodyBox lookAtTarget = GameManager::gameManager->GetInBattleNearHome(enemylist);
    // An enemy near home also becomes oneTarget, while the far target found below only turns the
    // model.
    if (lookAtTarget)
        oneTarget = lookAtTarget;
    else
        lookAtTarget = targetLong ? GameManager::GetLongDisTarget(*object, *targetlist, enemylist) : oneTarget;
    if (lookAtTarget) GameManager::LookAtTarget(model, lookAtTarget->object, true);
}

void TankAI::NorMomalLook()
{
    // Only the model turns here; oneTarget stays as it is.
    BodyBox lookAtTarget = GameManager::gameManager->GetInBattleNearHome(enemylist);
    if (!lookAtTarget) lookAtTarget = targetlist->front();
    if (lookAtTarget) GameManager::LookAtTarget(model, lookAtTarget->object, true);
}

}  // namespace MyGame
