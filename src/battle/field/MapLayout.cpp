/*
 * Spreads positions evenly along a map's main route, measured along its bends.
 */
#include "battle/field/MapLayout.h"

#include "engine/core/Class.h"

namespace MyGame {

const engine::Class<MapLayout> MapLayout::listed = engine::Class<MapLayout>("MapLayout")
                                                       .Field("map", &MapLayout::map)
                                                       .Field("ground", &MapLayout::ground)
                                                       .Field("bench", &MapLayout::bench)
                                                       .Field("road", &MapLayout::road);

std::vector<engine::Vec2> MapLayout::AlongRoad(int count) const
{
    float length = 0;
    for (size_t i = 1; i < road.size(); ++i) length += glm::distance(road[i - 1], road[i]);
    // One gap more than there are positions keeps both ends free: a route of 100 with 4 positions
    // has a gap of 20 and places them at 20, 40, 60 and 80.
    const float gap = length / float(count + 1);

    std::vector<engine::Vec2> places;
    float ahead = gap;  // from the start of this stretch to the next position
    for (size_t i = 1; i < road.size(); ++i) {
        const float stretch = glm::distance(road[i - 1], road[i]);
        // The count stops a surplus position that rounding could put at the very end. A stretch of
        // length zero never enters the loop, so nothing is divided by zero.
        for (; ahead < stretch && int(places.size()) < count; ahead += gap)
            places.push_back(glm::mix(road[i - 1], road[i], ahead / stretch));
        // Carries the rest over the corner: with a gap of 20 and a stretch of 50, ahead stops at
        // 60, and the next position lies 10 into the following stretch.
        ahead -= stretch;
    }
    return places;
}

}  // namespace MyGame
