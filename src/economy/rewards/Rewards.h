#pragma once
#include <string>
#include <vector>

#include "account/player/Grants.h"
#include "rules/Cells.h"

namespace engine {
class Object;
}

// What all panels do with rewards.
namespace MyGame::Rewards {

// The first three cells of a task or of a step; empty ones are left out.
template <class Row>
std::vector<ItemCount> Of(const Row& row)
{
    std::vector<ItemCount> rewards;
    for (const std::string* cell : {&row.item1, &row.item2, &row.item3})
        if (const ItemCount reward = Rules::ReadReward(*cell); reward.count > 0) rewards.push_back(reward);
    return rewards;
}

// Slots are built as panels/rewards/slot. Those below `grid` that are left over hide.
void Show(engine::Object& slot, const ItemCount& reward);
void ShowAll(const engine::Object& grid, const std::vector<ItemCount>& rewards);

void Fly(const std::vector<ItemCount>& rewards);  // to the counters

// "You received", and below it what for.
void PopUp(const std::vector<ItemCount>& rewards, const std::string& des = "");

}  // namespace MyGame::Rewards
