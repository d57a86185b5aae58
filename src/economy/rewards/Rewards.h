#pragma once
#include <functional>
#include <string>
#include <vector>

#include "account/player/Grants.h"
#include "rules/Cells.h"

namespace engine {
class Object;
class Thing;
}  // namespace engine

// What all panels do with rewards.
namespace MyGame::Rewards {

// "20|50". A count of 0 for an empty cell, and for a broken one, which is logged.
ItemCount Read(const std::string& cell);

// The first three cells of a task or of a step; empty ones are left out.
template <class Row>
std::vector<ItemCount> Of(const Row& row)
{
    std::vector<ItemCount> rewards;
    for (const std::string* cell : {&row.item1, &row.item2, &row.item3})
        if (const ItemCount reward = Read(*cell); reward.count > 0) rewards.push_back(reward);
    return rewards;
}

// In the UI_RewardSlots below `grid`. Those that are left over hide.
void ShowAll(const engine::Object& grid, const std::vector<ItemCount>& rewards);

// Claims of a track are noted on the device first: this logs them and gives the text for the backend. If it
// refuses them, the account has to be loaded anew.
std::string ClaimList(const std::string& track, const std::vector<std::string>& claims);
void ClaimRefused();

// Does it at once, unless a full store would swallow some of the stamina that it brings: then the player is asked.
void AskIfLost(engine::Thing& owner, int64_t stamina, const char* buttonTerm, const std::function<void()>& action);

void Fly(const std::vector<ItemCount>& rewards);  // to the counters

// "You received", and below it what for.
void PopUp(const std::vector<ItemCount>& rewards, const std::string& des = "");

}  // namespace MyGame::Rewards
