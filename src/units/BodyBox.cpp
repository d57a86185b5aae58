/*
 * Finds the EnemyAI or TankAI on a body's object; an empty body gives null.
 */
#include "units/BodyBox.h"

#include "engine/physics/Collider.h"
#include "units/enemies/EnemyAI.h"
#include "units/roles/TankAI.h"

namespace MyGame {

engine::Ref<EnemyAI> EnemyOf(const BodyBox& body) { return body ? body->object->Get<EnemyAI>() : nullptr; }

engine::Ref<TankAI> TankOf(const BodyBox& body) { return body ? body->object->Get<TankAI>() : nullptr; }

}  // namespace MyGame
