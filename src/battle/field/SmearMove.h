#pragma once
#include "battle/field/Route.h"
#include "engine/core/Component.h"

namespace MyGame {

// A mark that runs along a route, to show the player where enemies will come from. It destroys itself.
class SmearMove : public engine::Component {
public:
    Route waypoints;

    // Follows points that may go, and goes with them.
    bool b_iAmSkill = false;

    float _speed = 16;    // units a second
    float _deadLife = 5;  // seconds that it stays at the end

private:
    void OnStep() override;

    size_t _index = 0;  // the point it runs to

    static const engine::Class<SmearMove> listed;
};

}  // namespace MyGame
