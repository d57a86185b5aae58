#pragma once
#include <string>
#include <vector>

#include "data/Roles.h"

// What a role learns on its way up: traits by its level, and a stronger skill by each breakthrough.
namespace MyGame::Rules {

struct TraitStep {
    int _dataLine = 0;  // of traitsData
    int _needLevel = 0;
    bool b_needTupo = false;  // comes by breaking through at this level

    bool IsReached(int roleLevel, int breakthroughLevel) const
    {
        return roleLevel >= _needLevel && (!b_needTupo || breakthroughLevel >= _needLevel);
    }
};

std::vector<TraitStep> TraitSteps(const TankDataClass& role);  // in the order of the table

// Which transfer the role has reached: "At1" to "At3", empty before the first breakthrough.
std::string TransferOf(int breakthroughLevel);

}  // namespace MyGame::Rules
