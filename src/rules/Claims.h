#pragma once
#include <string>
#include <string_view>

#include "data/Levels.h"

// Steps of the reward tracks: which of them a player may claim. Who claimed what is the caller's to know.
namespace MyGame::Rules {

// Reward `column` 0 to 4 of a step.
const std::string& RewardCell(const LevelStageRewardDataClass& step, int column);

// A layer's three boxes: after so many waves, and once it is cleared. `waves` are those held in the layer of the
// step's own line.
constexpr int wavesOfFirstBox = 8, wavesOfSecondBox = 16;
bool LayerBoxIsOpen(const LevelStageRewardDataClass& step, int box, int highestCleared, int waves);

struct OwnedPasses {
    bool b_normal = false;
    bool b_high = false;
};
// Columns 0 free, 1 normal pass, 2 high pass.
bool PassRewardIsOpen(const LevelStageRewardDataClass& step, int column, int highestCleared, OwnedPasses passes);

// Two tracks of sign-in rewards: the second is for players who were away so long.
constexpr int signInDays = 7;
constexpr int minutesAwayForReturn = 15 * 24 * 60;

// Nine 16-bit units, "@" and "g" among them. Anything else that a player types there is no gift code.
bool IsGiftCode(std::string_view text);

}  // namespace MyGame::Rules
