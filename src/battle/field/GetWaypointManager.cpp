/*
 * Gathers the enemy routes of the present level and hands them out by index or at random. Creation
 * enters the map type ids of the listed parents into a table; Init then looks up the level's id
 * there and turns the children of the parent it finds into routes, so the table has to be filled
 * first.
 */
#include "battle/field/GetWaypointManager.h"

#include "battle/LevelData.h"
#include "battle/field/OnMaps.h"
#include "engine/core/Class.h"
#include "engine/core/Random.h"

namespace MyGame {

engine::Ref<GetWaypointManager> GetWaypointManager::me;

const engine::Class<GetWaypointManager> GetWaypointManager::listed =
    engine::Class<GetWaypointManager>("GetWaypointManager")
        .Static("me", &GetWaypointManager::me)
        .Field("wayPointsPrents", &GetWaypointManager::wayPointsPrents);

const engine::Class<GetWaypoint> GetWaypoint::listed = engine::Class<GetWaypoint>("GetWaypoint")
                                                           .Field("b_lock", &GetWaypoint::b_lock)
                                                           .Field("_myRouteID", &GetWaypoint::_myRouteID);

Route GetWaypoint::Points() const { return Route::Points(object->Children().begin(), object->Children().end()); }

void GetWaypointManager::OnCreated()
{
    me = *this;
    for (const engine::Ref<OnMaps>& parent : wayPointsPrents)
        for (const int map : parent->maps) dic_waypointManager[map] = parent->object;
}

void GetWaypointManager::Init()
{
    constexpr int noMap = -1;
    const int map = LevelData::MapTypeID();
    if (map == noMap) return TakeRoutesOf(*object);

    // Without routes of its own a map has those of the last one.
    if (const auto parent = dic_waypointManager.find(map); parent != dic_waypointManager.end())
        TakeRoutesOf(*parent->second);
    // Children without points were skipped, so the first route has a first point to take. With no
    // routes the creation point stays as it was.
    if (!routeList.empty()) monsterCreatPoint = routeList.front().front();
}

void GetWaypointManager::TakeRoutesOf(const engine::Object& parent)
{
    routeList.clear();
    for (const engine::Object* child : parent.Children()) {
        const engine::Ref<GetWaypoint> route = child->Get<GetWaypoint>();
        if (!route || child->ChildCount() == 0) continue;
        // This counts skipped children too: if the second of three has no points, the third gets 2
        // here but stands at 1 in routeList.
        route->_myRouteID = child->SiblingIndex();
        routeList.push_back(route->Points());
    }
}

Route GetWaypointManager::GetOne(int _id) const
{
    // With three routes, 0 to 2 name one; -1 or 3 gets a random one.
    return _id >= 0 && _id < int(routeList.size()) ? routeList[_id] : GetRandomWay();
}

Route GetWaypointManager::GetRandomWay() const
{
    return routeList.empty() ? Route{} : routeList[engine::RandomInt(0, int(routeList.size()))];
}

}  // namespace MyGame
