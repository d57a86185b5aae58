#pragma once
#include <string>

#include "data/Levels.h"

// Steps of the reward tracks: which of them a player may claim. Who claimed what is the caller's to know.
namespace MyGame::Rules {

// Reward `column` 0 to 4 of a step.
const std::string& RewardCell(const LevelStageRewardDataClass& step, int column);

// A layer's three boxes: after 8 waves, after 16, and once it is cleared. `waves` are those held in the
// layer of the step's own line.
bool LayerBoxIsOpen(const LevelStageRewardDataClass& step, int box, int highestCleared, int waves);

struct OwnedPasses {
    bool b_normal = false;
    bool b_high = false;
};
// Columns 0 free, 1 normal pass, 2 high pass.
bool PassRewardIsOpen(const LevelStageRewardDataClass& step, int column, int highestCleared, OwnedPasses passes);

}  // namespace MyGame::Rules
