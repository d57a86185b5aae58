#pragma once
#include <map>
#include <vector>

#include "battle/field/Route.h"
#include "engine/core/Component.h"

namespace MyGame {

class OnMaps;

// One route: its children are the points.
class GetWaypoint : public engine::Component {
public:
    Route Points() const;
    bool b_lock = false;  // a WayWarEvent has yet to open it; enemies walk it all the same
    int _myRouteID = 0;   // its index below its parent

private:
    static const engine::Class<GetWaypoint> listed;
};

// The routes of the present level. Enemies walk one from its first point to its last, hurt the base there, and
// begin anew.
class GetWaypointManager : public engine::Component {
public:
    static engine::Ref<GetWaypointManager> me;

    void Init();  // takes the routes of the present level

    std::vector<Route> routeList;  // waves name them by their index here
    Route GetOne(int _id) const;   // any, when there are not so many; empty when there is none at all
    Route GetRandomWay() const;

    engine::Ref<engine::Object> monsterCreatPoint;  // where enemies come from: the first point of all
    int _isReverseID = 0;  // 1 or -1 once it is known which way round enemies walk; no level says so

private:
    std::vector<engine::Ref<OnMaps>> wayPointsPrents;  // the routes of a map are the children of one of these
    std::map<int, ObjectRef> dic_waypointManager;      // the same by map type id

    void OnCreated() override;
    void OnStarted() override { Init(); }
    void TakeRoutesOf(const engine::Object& parent);
    static const engine::Class<GetWaypointManager> listed;
};

}  // namespace MyGame
