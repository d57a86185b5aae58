#pragma once
#include <vector>

#include "engine/core/Component.h"

namespace MyGame {

// Where one map has its slots, so that they can be written down beside its routes. Positions are x and z.
class MapLayout : public engine::Component {
public:
    int map = 0;                              // its type id
    std::vector<engine::Vec2> ground, bench;  // in the order in which summons fill them

    std::vector<engine::Vec2> AlongRoad(int count) const;  // evenly spread, and none at either end

private:
    std::vector<engine::Vec2> road;  // the points of the main route

    static const engine::Class<MapLayout> listed;
};

}  // namespace MyGame
