#pragma once
#include <vector>
#include "engine/core/Component.h"

namespace MyGame {

// Its object belongs to some maps only: scenery, a set of routes, a slot, a cannon. Every level switches it off, and on
// again if its map is listed.
class OnMaps : public engine::Component {
public:
    std::vector<int> maps;  // map type ids, "40000, 40100"

private:
    static const engine::Class<OnMaps> listed;
};

}  // namespace MyGame
