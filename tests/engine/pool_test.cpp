/*
 * Takes objects from a pool, gives them back and takes them again, to check that the same object
 * returns and that nothing begun in one life reaches into the next. Each test starts with a fresh
 * world, a pool found by its name, and a template with a Walker that counts the calls it gets.
 * References are compared to see whether an object was used again, and World::Frame lets delays
 * and animations come due.
 */
#include <doctest/doctest.h>

#include "engine/animation/Tween.h"
#include "engine/animation/TweenComponent.h"
#include "engine/core/Lifecycle.h"
#include "engine/core/World.h"
#include "engine/pool/ObjectPool.h"

using namespace engine;

namespace {

class Walker : public Component {
public:
    // The -1 shows that OnStarted has not run yet; a 0 after it proves that no step came before
    // the start.
    int created = 0, started = 0, steps = 0, stepsAtStart = -1, calls = 0;
    void OnCreated() override { ++created; }
    void OnStarted() override
    {
        ++started;
        stepsAtStart = steps;
    }
    void OnStep() override { ++steps; }
    void Call() { ++calls; }
};

struct PoolWorld {
    PoolWorld()
    {
        World::Reset();
        Object::Create("pools").Add<ObjectPool>().poolName = "battlePool";
        Object& root = Object::Create("enemy");
        Lifecycle::MarkTemplate(root);
        root.Add<Walker>();
        enemy = root;
    }
    ObjectPool& Pool() { return *ObjectPool::Named("battlePool"); }
    Ref<Object> enemy;
};

}  // namespace

TEST_CASE_FIXTURE(PoolWorld, "a template that was never registered spawns, and its object is used again")
{
    CHECK_FALSE(ObjectPool::Named("other"));
    CHECK_FALSE(Pool().Spawn(nullptr, {0, 0, 0}));

    const Ref<Object> first = Pool().Spawn(enemy, {1, 0, 0});
    Walker& walker = *first->Get<Walker>();
    World::Frame(0.1);
    CHECK(walker.created == 1);
    CHECK(walker.started == 1);
    CHECK(walker.stepsAtStart == 0);
    CHECK(first->Position() == Vec3(1, 0, 0));

    Pool().GiveBack(first);
    // Giving back twice must count once. Otherwise the object would be free twice, and the second
    // of the two spawns below would get it again while it is in use.
    Pool().GiveBack(first);
    CHECK_FALSE(first->IsActive());
    CHECK_FALSE(Pool().IsMine(first));
    const Ref<Object> second = Pool().SpawnBelow(enemy, Object::Create("box"));
    CHECK(second == first);
    CHECK(Pool().Spawn(enemy, {0, 0, 0}) != first);
    World::Frame(0.1);
    // Being used again neither creates nor starts the component a second time.
    CHECK(walker.created == 1);
    CHECK(walker.started == 1);
}

TEST_CASE_FIXTURE(PoolWorld, "an old life does not act on the next")
{
    const Ref<Object> object = Pool().Spawn(enemy, {0, 0, 0});
    Walker& walker = *object->Get<Walker>();
    const int number = Pool().SpawnNumber(object);
    // Four things are now due in 0.2 seconds: a call, the destruction, a move and a return to the
    // pool. The immediate return ends this life, and none of them may touch the next.
    walker.Delay(0.2f, [&] { walker.Call(); });
    object->DestroyAfter(0.2f);
    Tween::Move(*object, {9, 9, 9}, 0.2f);
    Pool().GiveBack(object, 0.2f);
    Pool().GiveBack(object);
    REQUIRE(Pool().Spawn(enemy, {0, 0, 0}) == object);
    CHECK(Pool().SpawnNumber(object) != number);
    // Half a second, well past the time at which all of them were due.
    for (int i = 0; i < 5; ++i) World::Frame(0.1);
    REQUIRE(object);
    CHECK(object->IsActive());
    CHECK(object->Position() == Vec3(0));
    CHECK(walker.calls == 0);

    // A delayed return that belongs to the present life still works.
    Pool().GiveBack(object, 0.2f);
    World::Frame(0.25);
    CHECK_FALSE(Pool().IsMine(object));
}

TEST_CASE_FIXTURE(PoolWorld, "ice that melts stands again in the next life")
{
    TweenComponent& melting = Object::Create("ice", &*enemy).Add<TweenComponent>();
    // The ice waits 0.2 seconds and then shrinks for another 0.2, so it is whole after 0.1 seconds
    // and gone after 0.6. From the second life on, its scale and the waiting both have to begin
    // anew.
    melting.delay = melting.seconds = 0.2f;
    for (int life = 0; life < 3; ++life) {
        const Ref<Object> object = Pool().Spawn(enemy, {0, 0, 0});
        const Object& ice = *object->Child(0);
        World::Frame(0.1);
        CHECK(ice.LocalScale() == Vec3(1));
        for (int i = 0; i < 5; ++i) World::Frame(0.1);
        CHECK(ice.LocalScale() == Vec3(0));
        Pool().GiveBack(object);
    }
}

TEST_CASE_FIXTURE(PoolWorld, "preparing makes objects that sleep, a limit takes the oldest again")
{
    Pool().Register(enemy, 2, 2);
    const Ref<Object> a = Pool().Spawn(enemy, {0, 0, 0}), b = Pool().Spawn(enemy, {0, 0, 0});
    CHECK(a->Get<Walker>()->created == 1);
    // Both objects are out and the limit is two, so the one that was taken first is handed out
    // again.
    CHECK(Pool().Spawn(enemy, {0, 0, 0}) == a);
    // An object may also be destroyed behind the pool's back; the pool must then forget it and not
    // hand it out.
    b->Destroy();
    CHECK_FALSE(Pool().IsMine(b));
    CHECK(Pool().Spawn(enemy, {0, 0, 0}) != b);
}
