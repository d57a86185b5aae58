#include "battle/field/GetWaypointManager.h"

#include "battle/LevelData.h"
#include "engine/core/Class.h"
#include "engine/core/Random.h"

namespace MyGame {

engine::Ref<GetWaypointManager> GetWaypointManager::me;

const engine::Class<GetWaypointManager> GetWaypointManager::listed =
    engine::Class<GetWaypointManager>("GetWaypointManager")
        .Static("me", &GetWaypointManager::me)
        .Field("wayPointsPrents", &GetWaypointManager::wayPointsPrents);

void GetWaypointManager::Init()
{
    const engine::Ref<engine::Object>* routes = LevelData::OfMap(wayPointsPrents, LevelData::GetLevelData().sceneID);
    if (!routes) return;  // those of the last map stay

    routeList.clear();
    for (const engine::Object* route : (*routes)->Children())
        if (route->ChildCount() > 0) routeList.emplace_back(route->Children().begin(), route->Children().end());
    if (!routeList.empty()) monsterCreatPoint = routeList.front().front();
}

Route GetWaypointManager::GetOne(int _id) const
{
    return _id >= 0 && _id < int(routeList.size()) ? routeList[_id] : GetRandomWay();
}

Route GetWaypointManager::GetRandomWay() const
{
    return routeList.empty() ? Route{} : routeList[engine::RandomInt(0, int(routeList.size()))];
}

}  // namespace MyGame
