#pragma once
#include <vector>

#include "engine/text/JsonForward.h"
#include "rules/Items.h"

// How items reach the player's stock. An answer that also lists roles and talents goes to
// ItemManager::CreatLocalAndShowMoreTypeItems.
namespace MyGame::Rewards {

// Adds what an answer lists, [{"item":1,"count":190}]. The backend has booked it already.
std::vector<ItemCount> Receive(const engine::Json& answer);

// Adds what the game gives by itself; it is sent with the next coins.
void Grant(const std::vector<ItemCount>& rewards);

}  // namespace MyGame::Rewards
