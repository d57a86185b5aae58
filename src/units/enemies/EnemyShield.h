#pragma once
#include "engine/core/Component.h"

namespace MyGame {

class EnemyAI;

// Stands on a trigger volume in front of an enemy: shots of roles of the bench end in it. Those of the
// battlefield pass.
class EnemyShield : public engine::Component {
public:
    engine::Ref<EnemyAI> myEnmeyAI;  // its bearer, unless set the enemy above; a dead one protects nobody

private:
    void OnStarted() override;
    void OnEnter(engine::Collider& collider) override;
    static bool BulletInRange(const engine::Collider& collider);
    static void DesroryBullest(const engine::Collider& collider);

    static const engine::Class<EnemyShield> listed;
};

}  // namespace MyGame
