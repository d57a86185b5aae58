// What units ask the field: whom to aim at, who is near, where something lies on the screen.
#include <algorithm>

#include "battle/GameManager.h"
#include "data/Layers.h"
#include "engine/core/Clock.h"
#include "engine/drawing/Camera.h"
#include "engine/physics/Physics.h"
#include "engine/ui/Canvas.h"
#include "units/enemies/EnemyAI.h"
#include "units/roles/TankAI.h"

namespace MyGame {

using engine::Object;
using engine::Ref;
using engine::Vec3;

// The result is a plain distance in world units, height included. Farthest, Nearest and
// FindFarthestTransform all compare by it.
float GameManager::GetDir(const Object& start, const Object& target)
{
    return glm::distance(start.Position(), target.Position());
}

// Compares squared lengths and so needs no square root. The reach therefore grows with the root of
// _atkDir: 10 gives a limit of 66, about 8.1 units, and 40 gives 264, about 16.2 units. With
// _atkDir at zero or below the answer is false even on the same spot.
bool GameManager::InMyDir(const Object& me, const Object& target, float _atkDir)
{
    const Vec3 way = target.Position() - me.Position();
    return glm::dot(way, way) < 6.6f * _atkDir;
}

// ---- the nearest and the farthest; the first one stands when nobody beats the limit

static BodyBox Farthest(const Object& from, const BodyBoxes& bodies)
{
    BodyBox farthest = bodies.empty() ? nullptr : bodies[0];
    float best = 0;
    for (const BodyBox& body : bodies) {
        // A null entry counts as 0 away, which can't pass the test below, so it is skipped and not
        // dereferenced. A null can still come back if it stands first and no other body is farther
        // than 0.
        const float way = body ? GameManager::GetDir(from, *body->object) : 0;
        if (way <= best) continue;
        best = way;
        farthest = body;
    }
    return farthest;
}

static BodyBox Nearest(const Object& from, const BodyBoxes& bodies)
{
    // Bodies at 30 or beyond are not compared with each other. Distances of 40, 12 and 20 give the
    // one at 12, but 40 and 35 give the one at 40, because it stands first.
    constexpr float tooFar = 30;
    BodyBox nearest = bodies.empty() ? nullptr : bodies[0];
    float best = tooFar;
    for (const BodyBox& body : bodies) {
        // A null entry gets the limit itself. Since best starts there and only falls, such an
        // entry can't win.
        const float way = body ? GameManager::GetDir(from, *body->object) : tooFar;
        if (way >= best) continue;
        best = way;
        nearest = body;
    }
    return nearest;
}

// These two measure from the manager's own object; the overloads with tankTs measure from the role
// that asks.
BodyBox GameManager::GetNearDisTarget(const BodyBoxes& targetlist) const { return Nearest(*object, targetlist); }
BodyBox GameManager::GetLongDisTarget(const BodyBoxes& targetlist) const { return Farthest(*object, targetlist); }

// The second list counts only when the first is empty, and then its first entry is taken
// unmeasured, whatever its distance. A targetlist that holds nothing but nulls is not empty and
// doesn't fall back. With both lists empty the answer is null.
BodyBox GameManager::GetNearDisTarget(const Object& tankTs, const BodyBoxes& targetlist, const BodyBoxes& enemylist)
{
    return targetlist.empty() && !enemylist.empty() ? enemylist[0] : Nearest(tankTs, targetlist);
}

BodyBox GameManager::GetLongDisTarget(const Object& tankTs, const BodyBoxes& targetlist, const BodyBoxes& enemylist)
{
    return targetlist.empty() && !enemylist.empty() ? enemylist[0] : Farthest(tankTs, targetlist);
}

// Null entries, hidden enemies and those without a box are left out beforehand, so a null answer
// means that nobody visible was found.
BodyBox GameManager::GetInBattleLongDisEnemy(const Object& tankTs) const
{
    BodyBoxes visible;
    for (const Ref<EnemyAI>& enemy : allEnemys)
        if (enemy && !enemy->b_iAmHide && enemy->MyBox()) visible.push_back(enemy->MyBox());
    return Farthest(tankTs, visible);
}

ObjectRef GameManager::FindFarthestTransform(const std::vector<ObjectRef>& transforms, const Object& currentObject)
{
    // Unlike Farthest this starts with nothing, so an empty list, or one whose objects all lie
    // exactly at currentObject, gives an empty reference. The entries are dereferenced unchecked
    // and must not be null.
    ObjectRef farthest;
    float best = 0;
    for (const ObjectRef& transform : transforms) {
        const float way = GetDir(currentObject, *transform);
        if (way <= best) continue;
        best = way;
        farthest = transform;
    }
    return farthest;
}

// ---- the greatest threat to the base

float GameManager::GetPathRemainingDistance(const EnemyAI& enemy)
{
    const Route& points = enemy.waypoints;
    float rest = 0;
    Vec3 from = enemy.object->Position();
    // Adds the leg from the enemy to its current waypoint and then the legs between the later
    // ones. With waypoints 3 ahead and another 4 beyond that, the rest is 7. An index at the end
    // of the route gives 0.
    for (size_t i = size_t(enemy._currentWaypointIndex()); i < points.size(); ++i) {
        const Vec3 next = points[i]->Position();
        rest += glm::distance(from, next);
        from = next;
    }
    return rest;
}

static float CalculateThreatScore(const EnemyAI& enemy, float remaining)
{
    // The way left weighs most, speed and life only add to it. Speed 5 and 100 life give 1000 / 10
    // * 1.2 * 1.1 = 132 with no way left, but 13.2 with 90 left. The 10 keeps the division finite
    // at the end of the route.
    return 1000 / (remaining + 10) * (1 + enemy._speed / 5 * 0.2f) * (1 + enemy._hp / 100 * 0.1f);
}

BodyBox GameManager::GetInBattleNearHome(const BodyBoxes& enemyList)
{
    // Gives null for an empty body, for one without an EnemyAI and for an enemy that is not in
    // battle, so one test serves both the cached target and the list.
    const auto onField = [](const BodyBox& body) -> EnemyAI* {
        EnemyAI* enemy = body ? body->Get<EnemyAI>().Get() : nullptr;
        return enemy && enemy->IsInBattle() ? enemy : nullptr;
    };
    if (enemyList.empty()) return nullptr;
    const int now = engine::FrameCount();
    // For fewer than 30 frames the last answer stands, as long as that enemy is still in battle.
    // The list handed in is then not searched, only tested for being empty.
    if (now - _lastPathThreatCalcFrame < 30 && onField(_cachedThreatTarget)) return _cachedThreatTarget;

    _lastPathThreatCalcFrame = now;
    // Emptied first, so that nobody from the last round survives when no enemy qualifies. An empty
    // cache also fails the test above, so the next call searches again without waiting for the 30
    // frames.
    _cachedThreatTarget = nullptr;
    float greatest = -1;
    for (const BodyBox& body : enemyList) {
        const EnemyAI* enemy = onField(body);
        const float rest = enemy ? GetPathRemainingDistance(*enemy) : 0;
        if (!enemy || rest > MAX_PATH_DISTANCE) continue;

        const float threat = CalculateThreatScore(*enemy, rest);
        // On equal threat the earlier entry of the list stays.
        if (threat <= greatest) continue;
        greatest = threat;
        _cachedThreatTarget = body;
    }
    return _cachedThreatTarget;
}

// ---- who is there

static void AddBody(BodyBoxes& bodies, const Ref<engine::Collider>& collider)
{
    // The cast yields null for a collider of another shape and for an empty reference, so only
    // boxes get into the list.
    if (auto* box = dynamic_cast<engine::BoxCollider*>(collider.Get())) bodies.emplace_back(*box);
}

BodyBoxes GameManager::GetRangeTarget(Vec3 my, float _range, UnitSide type)
{
    BodyBoxes bodies;
    const uint32_t side =
        engine::Layers::Mask(type == UnitSide::enemies ? engine::Layers::Enemy : engine::Layers::Tank);
    for (const auto& collider : engine::Physics::InSphere(my, _range, side)) AddBody(bodies, collider);
    return bodies;
}

BodyBoxes GameManager::GetLineRangeEnemy(const BodyBoxes& targetList, const Object& myTransform,
                                         std::string_view getMask)
{
    const Vec3 from = myTransform.Position();
    const bool b_aimed = !targetList.empty() && targetList[0];
    // The line runs 1.5 above the first target's position: with this unit at y 2 and the target at
    // y 5 the height is 4.5 and the line starts at 6.5. Without a target it starts 0.8 above the
    // unit. The direction is the unit's own Forward in both cases, so it has to be turned to the
    // target beforehand.
    const float height = b_aimed ? targetList[0]->object->Position().y - from.y + 1.5f : 0.8f;

    BodyBoxes bodies;
    const engine::Physics::Ray line{from + Vec3(0, height, 0), myTransform.Forward(), 10};
    for (const auto& hit : engine::Physics::Along(line, engine::Layers::Mask(engine::Layers::ByName(getMask))))
        AddBody(bodies, hit.collider);
    return bodies;
}

bool GameManager::SectorAttack(const Object& target, const Object& my, float angle, float radius)
{
    const Vec3 way = target.Position() - my.Position();
    const float distance = glm::length(way);
    // Two objects on the same spot have no direction between them. The 0 stands for 90 degrees, so
    // they count as hit only when angle is above 180.
    const float ahead = distance > 1e-5f ? glm::dot(way / distance, my.Forward()) : 0;
    // Rounding can push the product slightly past 1, where acos gives no number and the test below
    // would fail for a target straight ahead.
    const float turned = glm::degrees(std::acos(std::clamp(ahead, -1.f, 1.f)));
    // The angle is the whole opening, so 90 reaches 45 degrees to either side.
    return turned < angle / 2 && distance < radius;
}

bool GameManager::EnemyInRange(const engine::Collider& collider)
{
    static const engine::Name enemyTag("Enemy");
    return !collider.b_trigger && collider.object->tag == enemyTag;
}

// ---- positions

Vec3 GameManager::GetBehindV3(const Object& model, const ObjectRef& toward, float _dir)
{
    const engine::Quat turn = toward ? toward->LocalRotation() : model.LocalRotation();
    // With toward the step follows that object's forward axis, without it the model's backward
    // axis. For an unturned model at (2, 1, 3) and _dir 2 this gives (2, 1, 5) and (2, 1, 1). The
    // height is dropped without stretching the rest, so a tilted rotation makes the step shorter.
    // All of it is in local coordinates.
    const Vec3 back = turn * Vec3(0, 0, toward ? 1 : -1);
    return model.LocalPosition() + Vec3(back.x, 0, back.z) * _dir;
}

Vec3 GameManager::ForwardPos(const Object& target, float _distance) { return target.ToWorld({0, 0, _distance}); }

void GameManager::LookAtTarget(const ObjectRef& Obj, const ObjectRef& toMe, bool b_isChildModel)
{
    if (!Obj || !toMe) return;
    const Vec3 way = toMe->Position() - Obj->Position();
    // Straight above or below there is no level direction to turn to. The object then keeps its
    // rotation, and a child model its local position too.
    if (way.x * way.x + way.z * way.z < 1e-10f) return;
    Obj->SetRotation(engine::LookAlong({way.x, 0, way.z}));
    if (b_isChildModel) Obj->SetLocalPosition(Vec3(0));
}

// Goes from the world to the screen through mainCamera and from there into the space of
// canvasTs_Hp. Only a position placed in that same space fits the result.
engine::Vec2 GameManager::WorldToUIPosition(Vec3 worldPoint) const
{
    return engine::LocalPoint(*canvasTs_Hp, engine::Vec2(mainCamera->ToScreen(worldPoint)));
}

float GameManager::GetRateTime(const TankAI& tankAI) { return tankAI.RateTimeFormula(); }

}  // namespace MyGame
