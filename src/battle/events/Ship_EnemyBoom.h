#pragma once
#include <vector>
#include "engine/core/Component.h"

namespace MyGame {

// A ship that bombs marked points of its map every 60 game seconds, enemies and roles alike; more of them in later
// waves. It holds its bombs while the battle is paused.
class Ship_EnemyBoom : public engine::Component {
private:
    std::vector<ObjectRef> points;
    ObjectRef ef_tipCach, ef_boomCach;  // templates: the warning and the blast
    float _time = 0;                    // game seconds since the last run
    std::vector<ObjectRef> effects;     // that it has made

    void OnSwitchedOff() override;
    void OnFrame() override;

    static int BombsOfThisWave();
    engine::Routine BombIE(ObjectRef point);
    ObjectRef Show(const engine::Object& effect, const engine::Object& point);
    static void Hit(engine::Vec3 point);

    static const engine::Class<Ship_EnemyBoom> listed;
};

}  // namespace MyGame
