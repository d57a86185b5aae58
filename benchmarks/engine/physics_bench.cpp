/*
 * Times the search for contacts among 235 bodies that meet and part as they move. MakeBody places
 * them at random, the Mover of each enemy and shot shifts it before every search, and EnemyCounter
 * receives the contacts that begin and end. The clock covers FindContacts alone; the moves stay
 * outside it.
 */
#include <benchmark/benchmark.h>

#include <chrono>

#include "data/Layers.h"
#include "engine/core/Random.h"
#include "engine/core/World.h"
#include "engine/physics/Physics.h"

using namespace engine;

namespace {

class EnemyCounter : public Component {
    int enemies = 0;
    void OnEnter(Collider& other) override { enemies += other.object->layer == Layers::Enemy; }
    void OnLeave(Collider& other) override { enemies -= other.object->layer == Layers::Enemy; }
};

constexpr float width = 38, depth = 20;

struct Mover {
    Object* object;
    Vec3 step;
    void Move()
    {
        const Vec3 place = object->Position();
        // The test comes before the step, so a body may pass the edge by one step. Beyond it the
        // step is turned towards the middle, not negated, so it cannot flip back outside: at x =
        // 19.5 a step of 0.4 or -0.4 becomes -0.4.
        if (std::abs(place.x) > width / 2) step.x = std::copysign(step.x, -place.x);
        if (std::abs(place.z) > depth / 2) step.z = std::copysign(step.z, -place.z);
        object->SetPosition(place + step);
    }
};

template <class Shape>
Object& MakeBody(bool b_trigger, uint8_t layer)
{
    Object& object = Object::Create("body");
    object.SetPosition({RandomFloat(-width / 2, width / 2), 0, RandomFloat(-depth / 2, depth / 2)});
    object.layer = layer;
    object.Add<EnemyCounter>();
    object.Add<Shape>().b_trigger = b_trigger;
    return object;
}

}  // namespace

// One physics step of a full battle: 25 roles with their ranges, 60 enemies, 150 shots.
static void contacts_step(benchmark::State& state)
{
    World::Reset();
    std::vector<Mover> movers;
    const auto move = [&](Object& object, float speed) {
        const float angle = RandomFloat(0, 6.28f);
        movers.push_back({&object, Vec3(std::cos(angle), 0, std::sin(angle)) * speed * float(stepLength)});
    };
    for (int i = 0; i < 25; ++i) MakeBody<SphereCollider>(true, Layers::Tank).Get<SphereCollider>()->radius = 13;
    for (int i = 0; i < 60; ++i) move(MakeBody<BoxCollider>(false, Layers::Enemy), 2);
    for (int i = 0; i < 150; ++i) move(MakeBody<SphereCollider>(true, Layers::Default), 20);

    for (auto _ : state) {
        for (Mover& mover : movers) mover.Move();
        const auto start = std::chrono::steady_clock::now();
        Physics::FindContacts();
        const std::chrono::duration<double> taken = std::chrono::steady_clock::now() - start;
        // Google Benchmark takes seconds here; kMicrosecond changes only the printed unit.
        state.SetIterationTime(taken.count());
    }
    World::Reset();
}
BENCHMARK(contacts_step)->UseManualTime()->Unit(benchmark::kMicrosecond);
