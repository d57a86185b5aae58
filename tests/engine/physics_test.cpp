/*
 * Moves a small world forward one physics step at a time and compares what the colliders were told
 * with what they should have met. Place makes an object with a collider and a Watcher, Steps lets
 * time pass, and the Watcher counts who enters and leaves and keeps a list of those inside. The
 * tests change a collider between steps and expect the next step to report it. Queries are
 * different: they answer at once, for the positions of that moment. The world is reset before each
 * test.
 */
#include <doctest/doctest.h>

#include "data/Layers.h"
#include "engine/core/World.h"
#include "engine/physics/Physics.h"

using namespace engine;

namespace {

struct PhysicsWorld {
    PhysicsWorld() { World::Reset(); }
};

void Steps(int count)
{
    // A frame of exactly one step length holds one step, so tests can count steps by frames.
    for (int i = 0; i < count; ++i) World::Frame(stepLength);
}

// Notes what its object's colliders meet, and keeps those inside.
class Watcher : public Component {
public:
    // In the order of entering, which one of the tests relies on; erasing keeps the order of the
    // rest.
    std::vector<Ref<Collider>> inside;
    int enters = 0, leaves = 0;
    int firedInStep = 0, steps = 0;

private:
    void OnEnter(Collider& other) override
    {
        ++enters;
        inside.push_back(other);
    }
    void OnLeave(Collider& other) override
    {
        ++leaves;
        std::erase(inside, Ref<Collider>(other));
    }
    void OnStep() override
    {
        // Counts before it looks, so the first step is 1 and a firedInStep of 0 can mean that
        // nothing has been inside yet.
        ++steps;
        if (!inside.empty() && !firedInStep) firedInStep = steps;
    }
};

template <class Shape>
Shape& Place(const char* name, Vec3 position, bool b_trigger, int layer = Layers::Default)
{
    Object& object = Object::Create(name);
    object.SetPosition(position);
    object.layer = uint8_t(layer);
    object.Add<Watcher>();
    Shape& collider = object.Add<Shape>();
    collider.b_trigger = b_trigger;
    return collider;
}

// Works for objects made by Place, which have a Watcher.
Watcher& WatcherOf(Collider& collider) { return *collider.Get<Watcher>(); }

}  // namespace

TEST_CASE_FIXTURE(PhysicsWorld, "a volume that is switched on holds an enemy before its unit's next step")
{
    SphereCollider& range = Place<SphereCollider>("unit", {0, 0, 0}, true);
    range.radius = 5;
    range.SetEnabled(false);
    Place<BoxCollider>("enemy", {3, 0, 0}, false);
    Steps(3);
    CHECK(WatcherOf(range).enters == 0);
    range.SetEnabled(true);
    Steps(2);
    CHECK(WatcherOf(range).enters == 1);
    // Three steps went by while the range was off, so the fourth is the first with the range on.
    // The enemy has to be inside before OnStep runs in it; if it entered afterwards, this would be
    // 5.
    CHECK(WatcherOf(range).firedInStep == 4);

    range.SetEnabled(false);  // even in one call it leaves and enters everything anew
    range.SetEnabled(true);
    Steps(1);
    CHECK(WatcherOf(range).enters == 2);
    CHECK(WatcherOf(range).leaves == 1);
    CHECK(WatcherOf(range).inside.size() == 1);
}

TEST_CASE_FIXTURE(PhysicsWorld, "whoever stops touching leaves once, whatever parted them")
{
    SphereCollider& range = Place<SphereCollider>("unit", {0, 0, 0}, true);
    range.radius = 5;
    Watcher& unit = WatcherOf(range);
    struct {
        const char* how;
        void (*part)(BoxCollider&);
    } cases[] = {
        {"moved",
         [](BoxCollider& box) {
             box.object->SetPosition({50, 0, 0});
         }},
        {"centre far away, then removed",
         [](BoxCollider& box) {
             // The box is removed before any step has seen its new centre, so its leaving must not
             // depend on where it is now.
             box.centre = {5000, 0, 0};
             box.Destroy();
         }},
        {"switched off", [](BoxCollider& box) { box.SetEnabled(false); }},
        {"object switched off", [](BoxCollider& box) { box.object->SetActive(false); }},
        {"object switched off and destroyed",
         [](BoxCollider& box) {
             box.object->SetActive(false);
             box.object->Destroy();
         }},
        {"destroyed", [](BoxCollider& box) { box.object->Destroy(); }},
    };
    for (const auto& [how, part] : cases) {
        CAPTURE(how);
        BoxCollider& box = Place<BoxCollider>("enemy", {3, 0, 0}, false);
        // The box may be gone after the case has run, so the object is remembered by a reference
        // that can be tested.
        const Ref<Object> enemy = box.object;
        Steps(2);
        REQUIRE(unit.inside == std::vector<Ref<Collider>>{box});
        // The unit stays for all cases and its count grows, so each case compares with the count
        // before it.
        const int leaves = unit.leaves;
        part(box);
        World::Frame(0);  // no step: who goes now must have left before
        Steps(2);
        CHECK(unit.inside.empty());
        CHECK(unit.leaves == leaves + 1);
        // Some cases leave the enemy alive, and it would be in the way of the next one.
        if (enemy) enemy->Destroy();
    }

    // A box removed and added again is another thing.
    BoxCollider& box = Place<BoxCollider>("enemy", {3, 0, 0}, false);
    const Ref<Collider> old = box;
    Steps(1);
    Object& enemy = *box.object;
    box.Destroy();
    Steps(1);
    enemy.Add<BoxCollider>();
    Steps(1);
    CHECK_FALSE(old);
    REQUIRE(unit.inside.size() == 1);
    // The new box has the same object and place as the old one, but must not be equal to it.
    CHECK(unit.inside[0] != old);
}

TEST_CASE_FIXTURE(PhysicsWorld, "a range meets who was made first, whatever was there before")
{
    const auto enemy = [] { return Ref<Collider>(Place<BoxCollider>("enemy", {3, 0, 0}, false)); };
    const Ref<Collider> gone = enemy(), first = enemy(), second = enemy();
    Steps(1);
    // Leaves a gap among the colliders that the third enemy may fill. The order of meeting must
    // still be that of making, with the third one last.
    gone->object->Destroy();
    Steps(1);
    const Ref<Collider> third = enemy();
    Steps(1);

    SphereCollider& range = Place<SphereCollider>("unit", {0, 0, 0}, true);
    range.radius = 5;
    Steps(1);
    CHECK(WatcherOf(range).inside == std::vector{first, second, third});
}

TEST_CASE_FIXTURE(PhysicsWorld, "two triggers meet, two solids do not, nor do an object and its parts")
{
    struct {
        bool b_shot, b_shield;
        // Just the pair of two solids has no meeting; one trigger is enough for the others.
        int enters;
    } cases[] = {{true, true, 1}, {true, false, 1}, {false, true, 1}, {false, false, 0}};
    for (const auto& [b_shot, b_shield, enters] : cases) {
        BoxCollider& shot = Place<BoxCollider>("shot", {-5, 0, 0}, b_shot);
        BoxCollider& shield = Place<BoxCollider>("shield", {0, 0, 0}, b_shield);
        SphereCollider& part = Place<SphereCollider>("part", {0, 0, 0}, true);
        part.radius = 0.1f;
        part.object->SetParent(&*shield.object);
        // The shot goes from -5 to -0.95 in steps of 0.45. Boxes one unit wide touch when their
        // centres are less than 1 apart, so at -1.4 they are still apart and the last position is
        // the first to touch. The small part is not reached by the shot, and though it sits inside
        // the shield it must not meet its own parent.
        for (int i = 0; i < 10; ++i, Steps(1)) shot.object->SetPosition({-5 + i * 0.45f, 0, 0});
        CHECK(WatcherOf(shield).enters == enters);
        CHECK(WatcherOf(shot).enters == enters);
        CHECK(WatcherOf(part).enters == 0);
        shot.object->Destroy();
        shield.object->Destroy();
    }
}

TEST_CASE_FIXTURE(PhysicsWorld, "a solid meets others while it is a trigger")
{
    BoxCollider& gate = Place<BoxCollider>("gate", {0, 0, 0}, false);
    Place<BoxCollider>("wall", {0, 0, 0}, false);
    for (const bool b_trigger : {false, true, false, true}) {
        gate.b_trigger = b_trigger;
        Steps(1);
        // The bool counts as 0 or 1: the wall is inside while the gate is a trigger. Nothing moves
        // here, so the switch alone has to make them meet and part. The query below finds solid
        // bodies, so it misses the gate just then.
        CHECK(WatcherOf(gate).inside.size() == b_trigger);
        CHECK(Physics::InSphere({0, 0, 0}, 1).size() == (b_trigger ? 1 : 2));
    }
}

TEST_CASE_FIXTURE(PhysicsWorld, "volumes turn and grow with their object")
{
    BoxCollider& wall = Place<BoxCollider>("wall", {0, 0, 0}, false);
    wall.size = {10, 1, 1};
    BoxCollider& crate = Place<BoxCollider>("crate", {0, 0, 4}, true);
    SphereCollider& ball = Place<SphereCollider>("ball", {0, 0, -4}, true);
    struct {
        float angle, scale;
        // The wall reaches 5 to each side along x, and the crate begins at z = 3.5. Turned by 90
        // degrees it touches; at half scale it reaches just 2.5. At scale 8 its thickness alone
        // reaches 4. At 45 degrees its corners get to about z = 3.9, but far to the side of the
        // crate, so a test of upright bounds alone would be wrong.
        int touched;
    } cases[] = {{0, 1, 0}, {90, 1, 2}, {90, 0.5f, 0}, {0, 8, 2}, {45, 1, 0}};
    for (const auto& [angle, scale, touched] : cases) {
        CAPTURE(angle);
        CAPTURE(scale);
        wall.object->SetEuler({0, angle, 0});
        wall.object->SetLocalScale(Vec3(scale));
        Steps(1);
        CHECK(WatcherOf(wall).inside.size() == touched);
        CHECK(WatcherOf(crate).inside.size() + WatcherOf(ball).inside.size() == touched);
    }
}

TEST_CASE_FIXTURE(PhysicsWorld, "queries find solid bodies by layer, a ray the nearest first")
{
    BoxCollider& slot = Place<BoxCollider>("slot", {0, 0, 0}, false, Layers::MapCube);
    SphereCollider& range = Place<SphereCollider>("role", {0, 0, 6}, true, Layers::Tank);
    range.radius = 13;
    BoxCollider& far = Place<BoxCollider>("role", {0, -8, 0}, false, Layers::Tank);
    const uint32_t layers = Layers::Mask(Layers::Tank, Layers::MapCube);
    // The direction is not of length one, and the point of the hit must be right all the same.
    const Physics::Ray down{.from = {0, 20, 0}, .direction = {0, -2, 0}};

    const Physics::RayHit hit = Physics::Nearest(down, layers);
    // The trigger's sphere is met first, at a height of about 11.5, but it is no solid body and is
    // passed over. Asking for all finds it.
    CHECK(hit.collider == Ref<Collider>(slot));
    CHECK(hit.point.y == doctest::Approx(0.5f));
    CHECK(Physics::Along(down, layers).size() == 2);
    CHECK(Physics::Along(down, layers, 1).size() == 1);
    CHECK(Physics::Nearest(down, layers, Physics::Find::all).collider == Ref<Collider>(range));
    // Without the cube's layer the ray goes through the cube to the box below.
    CHECK(Physics::Nearest(down, Layers::Mask(Layers::Tank)).collider == Ref<Collider>(far));
    // From 20 a length of 5 ends at 15, above everything here.
    CHECK_FALSE(Physics::Nearest({.from = {0, 20, 0}, .direction = {0, -1, 0}, .length = 5}, layers));

    // At the positions of this moment, and without what was destroyed just now.
    far.object->SetPosition({0, 0, 3});
    // No step has run since the box was moved, so the query cannot rely on the positions of the
    // last step.
    CHECK(Physics::InSphere({0, 0, 0}, 3).size() == 2);
    CHECK(Physics::InSphere({0, 0, 0}, 3, layers, 1)[0] == Ref<Collider>(slot));
    slot.object->Destroy();
    CHECK(Physics::InSphere({0, 0, 0}, 3).size() == 1);
}
