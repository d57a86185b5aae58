#pragma once
#include <string>
#include <vector>
#include "engine/core/Component.h"

namespace MyGame {

class EnemyAI;
class RobotAI;
class TankAI;

// A charge: laid on the ground, or carried by a robot. It blows up right after an enemy has touched it.
class Mine : public engine::Component {
public:
    std::string skillEffect;   // its blast, "EF_hit_missile"; may be empty
    bool helpNewGame = false;  // adds a tenth of each enemy's hit points
    float _upDamageP = 0;      // and then this share of it all

    // ---- who owns it and what it does

    engine::Ref<TankAI> tankAI;
    engine::Ref<RobotAI> robotGameObj;  // that carries it
    float _damage = 0;
    float _debuffEnemyUpDmg = 0;  // share more against enemies that suffer from something
    float _slowPercent = 1;       // speed factor of those it hits
    float _slowTime = 0;          // game seconds
    float _upRange = 0;           // it reaches 3 units, and 3 more for each 1 of this
    bool b_penetrate = false;     // never blows up: hits each enemy once that touches it
    bool b_isUserSkill = false;   // its damage is shared among all it reaches

    bool onMine = false;  // blows up in this frame or the next
    void MineAwake();     // if so
    void RestMe();        // it is used again

private:
    std::vector<engine::Ref<engine::Collider>> list_penetrateOverEnmys;

    void OnEnter(engine::Collider& other) override;
    void OnFrame() override { MineAwake(); }
    void Penetrate(engine::Collider& body);
    void Atk();

    static const engine::Class<Mine> listed;
};

}  // namespace MyGame
