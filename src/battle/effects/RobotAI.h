#pragma once
#include <vector>

#include "battle/field/Route.h"
#include "engine/core/Component.h"

namespace MyGame {

class Mine;

enum class RobotType { skeleton, rocket };

// A charge that goes to the enemies by itself, on behalf of a role. Skeletons walk a route toward those who come;
// rockets fall on one of them. It goes back to the pool when its charge blows up.
class RobotAI : public engine::Component {
public:
    engine::Ref<engine::Object> model;
    engine::Ref<Mine> myMine;
    float _speed = 6;  // units per game second
    RobotType _myTypeID = RobotType::skeleton;

    void AwakeResetMy();  // out of the pool, with an empty charge
    void OtherResetMy();  // sets off, once type and speed are set; dies at once where there is nobody to go to

    void Dead();

private:
    Route waypoints;         // of a skeleton
    int _index = 0;          // the point it walks toward; below 0 it has arrived
    float _time = 0;         // game seconds that it has waited there
    engine::Vec3 endPos{0};  // of a rocket
    bool b_stopMove = true;

    void OnCreated() override;
    void OnStep() override;
    void ChooseRoute();
    static int EnemyRoute();
    void ChooseEnemy();
    void Walk();
    bool StepToward(engine::Vec3 goal);  // true: it is there

    static const engine::Class<RobotAI> listed;
};

}  // namespace MyGame
