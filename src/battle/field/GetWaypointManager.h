#pragma once
#include <vector>

#include "engine/core/Component.h"

namespace MyGame {

using Route = std::vector<engine::Ref<engine::Object>>;  // the points that an enemy walks, first to last

// The routes of the present level. Enemies walk one from its first point to its last, hurt the base there, and
// begin anew.
class GetWaypointManager : public engine::Component {
public:
    static engine::Ref<GetWaypointManager> me;

    void Init();  // takes the routes of the present level

    std::vector<Route> routeList;  // waves name them by their place here
    Route GetOne(int _id) const;   // any, when there are not so many; empty when there is none at all
    Route GetRandomWay() const;

    engine::Ref<engine::Object> monsterCreatPoint;  // where enemies come from: the first point of all

private:
    // For each map an object with its routes, whose children are their points. One alone is for all maps.
    std::vector<engine::Ref<engine::Object>> wayPointsPrents;

    void OnCreated() override { me = *this; }
    void OnStarted() override { Init(); }
    static const engine::Class<GetWaypointManager> listed;
};

}  // namespace MyGame
