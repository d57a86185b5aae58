#pragma once
#include <vector>

#include "engine/core/Component.h"

namespace MyGame {

class Mine;

using Route = std::vector<engine::Ref<engine::Object>>;  // the points that an enemy walks, first to last

// A charge that goes to the enemies by itself, on behalf of a role. Skeletons walk a route toward those who come;
// rockets fall on one of them. It goes back to the pool when its charge blows up.
class RobotAI : public engine::Component {
public:
    engine::Ref<engine::Object> model;
    engine::Ref<Mine> myMine;
    float _speed = 0;  // units per game second

    // One of these, after its charge and speed are set. It dies at once where there is nobody to go to.
    void WalkRoute();
    void FallOntoEnemy();

    void Dead();

private:
    Route waypoints;  // of a skeleton; a rocket has none
    int _index = 0;   // the point it walks toward; below 0 it has arrived
    engine::Vec3 endPos{0};
    bool b_stopMove = true;

    void OnCreated() override;
    void OnStep() override;
    void NextPoint();
    static int EnemyRoute();

    static const engine::Class<RobotAI> listed;
};

}  // namespace MyGame
