#pragma once
#include <vector>

#include "engine/core/Ref.h"

namespace engine {
class BoxCollider;
}

namespace MyGame {

class EnemyAI;
class TankAI;

// Units know one another by their body boxes: the solid box on a unit's own object. Lists of them may hold
// units that have gone; readers skip those.
using BodyBox = engine::Ref<engine::BoxCollider>;
using BodyBoxes = std::vector<BodyBox>;

// Empty for a unit that has gone or is of the other kind.
engine::Ref<EnemyAI> EnemyOf(const BodyBox& body);
engine::Ref<TankAI> TankOf(const BodyBox& body);

}  // namespace MyGame
