/*
 * Decides from progress and owned passes which rewards are open, and picks a step's reward cell by
 * column.
 */
#include "rules/Claims.h"

#include "engine/text/Unicode.h"

namespace MyGame::Rules {

const std::string& RewardCell(const LevelStageRewardDataClass& step, int column)
{
    const std::string* cells[] = {&step.item1, &step.item2, &step.item3, &step.item4, &step.item5};
    return *cells[column];
}

// With _needStar 5, clearing layer 5 opens every box. With 4 as the highest cleared, 10 waves open
// box 0 only; box 2 has no wave limit and waits for the clear.
bool LayerBoxIsOpen(const LevelStageRewardDataClass& step, int box, int highestCleared, int waves)
{
    if (highestCleared >= step._needStar) return true;
    if (highestCleared + 1 != step._needStar) return false;
    return (box == 0 && waves >= wavesOfFirstBox) || (box == 1 && waves >= wavesOfSecondBox);
}

bool PassRewardIsOpen(const LevelStageRewardDataClass& step, int column, int highestCleared, OwnedPasses passes)
{
    const bool b_paid[] = {true, passes.b_normal, passes.b_high};
    // The column indexes b_paid unchecked, so it must be 0 to 2.
    return highestCleared >= step._needStar && b_paid[column];
}

bool IsGiftCode(std::string_view text)
{
    return engine::Length16(text) == 9 && text.find('@') != text.npos && text.find('g') != text.npos;
}

}  // namespace MyGame::Rules
