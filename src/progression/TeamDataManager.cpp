/*
 * Defines the shared state of the team data, a reference to one instance and two flags that start
 * false, and makes all three reachable by name through the engine's class registry.
 */
#include "progression/TeamDataManager.h"

#include "engine/core/Class.h"

namespace MyGame {

engine::Ref<TeamDataManager> TeamDataManager::me;
bool TeamDataManager::b_serverGetTeamDataOver = false;
bool TeamDataManager::b_seasonTeamNeedUpdate = false;

static const auto listed = engine::Class<TeamDataManager>("TeamDataManager")
                               .Static("me", &TeamDataManager::me)
                               .Static("b_serverGetTeamDataOver", &TeamDataManager::b_serverGetTeamDataOver)
                               .Static("b_seasonTeamNeedUpdate", &TeamDataManager::b_seasonTeamNeedUpdate);

void TeamDataManager::OnFrame() {}

void TeamDataManager::ReGet() {}

}  // namespace MyGame
