#pragma once
#include <string>
#include <vector>

#include "data/Roles.h"

// What a role learns on its way up: traits by its level, and a stronger skill by each breakthrough.
namespace MyGame::Rules {

struct TraitStep {
    int trait = 0;  // line of dataTraits
    int level = 0;
    bool b_breakthrough = false;  // comes by breaking through at this level

    bool IsReached(int roleLevel, int breakthroughLevel) const
    {
        return roleLevel >= level && (!b_breakthrough || breakthroughLevel >= level);
    }
};

std::vector<TraitStep> TraitSteps(const TankDataClass& role);  // in the order of the table

// Which transfer the role has reached: "At1" to "At3", empty before the first breakthrough.
std::string TransferOf(int breakthroughLevel);

}  // namespace MyGame::Rules
