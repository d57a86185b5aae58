#pragma once
#include <string>

#include "engine/core/Component.h"

namespace MyGame {

class RobotAI;
class TankAI;

// A charge: laid on the ground, or carried by a robot. It blows up right after an enemy has touched it.
class Mine : public engine::Component {
public:
    std::string skillEffect;   // its blast, "EF_hit_blast"; may be empty
    bool helpNewGame = false;  // adds a tenth of each enemy's hit points

    // ---- who owns it and what it does

    engine::Ref<TankAI> tankAI;
    engine::Ref<RobotAI> robot;  // that carries it
    float _damage = 0;
    float _debuffEnemyUpDmg = 0;  // share more against enemies that suffer from something
    float _slowPercent = 1;       // speed factor of those it hits
    float _slowTime = 0;          // game seconds
    float _upRange = 0;           // it reaches 3 units, and 3 more for each 1 of this

    void SetOff();
    void RestMe();  // it is used again

private:
    bool onMine = false;  // blows up in a moment

    void OnEnter(engine::Collider& other) override;
    void MineAwake();
    void Atk();

    static const engine::Class<Mine> listed;
};

}  // namespace MyGame
