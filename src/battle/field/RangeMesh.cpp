/*
 * Keeps a list of the units inside the ring's sphere: they are added when they enter and removed
 * when they leave, until the ring is closed and locked.
 */
#include "battle/field/RangeMesh.h"

#include "data/Layers.h"
#include "engine/core/Class.h"
#include "engine/physics/Collider.h"

namespace MyGame {

const engine::Class<RangeMesh> RangeMesh::listed = engine::Class<RangeMesh>("RangeMesh");

void RangeMesh::OnStarted() { Get<engine::SphereCollider>()->radius = 10; }

void RangeMesh::OnEnter(engine::Collider& other)
{
    const uint8_t layer = other.object->layer;
    const bool b_unit = layer == engine::Layers::Tank || layer == engine::Layers::Enemy;
    // The cast gives null for a collider that is not a box, and such a collider is not listed.
    const BodyBox body = dynamic_cast<engine::BoxCollider*>(&other);
    if (!lockEnter && b_unit && body && !body->b_trigger) saveTankList.push_back(body);
}

void RangeMesh::OnLeave(engine::Collider& other)
{
    std::erase(saveTankList, BodyBox(dynamic_cast<engine::BoxCollider*>(&other)));
}

void RangeMesh::ResetAllColor()
{
    // Without the lock, a unit that enters after the closing would fill the list again. Nothing in
    // this class lifts it.
    lockEnter = true;
    saveTankList.clear();
}

}  // namespace MyGame
