/*
 * Reads a player's level entries, converts between layers and level ids, and works out what a loop
 * battle pays.
 */
#include "rules/LoopLevels.h"

#include <algorithm>
#include <cmath>

#include "data/Levels.h"
#include "rules/Cells.h"

namespace MyGame::Rules {

bool IsWon(const std::map<std::string, int>& levels, const std::string& levelID)
{
    const auto level = levels.find(levelID);
    return level != levels.end() && IsCleared(level->second);
}

// Counts cleared entries of every mode, not just the loop mode.
int LevelsWon(const std::map<std::string, int>& levels)
{
    return int(std::ranges::count_if(levels, [](const auto& level) { return IsCleared(level.second); }));
}

std::string LoopLevelID(int layer, int mode) { return "1|" + std::to_string(mode + layer); }

// Ids of a mode span 10000 numbers from its base: for 40000, "1|40003" is layer 3, while "1|50000"
// and "1|39999" give -1.
int LayerOf(std::string_view levelID, int mode)
{
    constexpr int layersOfMode = 10000;
    const std::vector<int> numbers = Numbers(levelID);
    if (numbers.size() < 2 || numbers[0] != 1) return -1;
    const int layer = numbers[1] - mode;
    return layer >= 0 && layer < layersOfMode ? layer : -1;
}

// Half a piece goes to the even neighbour, as everywhere in the game.
static int64_t ShareOfReward(int64_t full, int waves) { return std::lrint(float(full) * LayerProgress(waves)); }

// Each reward is paid by the share of waves held: "20|50" after 16 of 31 waves pays 26. A share
// that rounds to 0 is left out. The caller decides b_firstClear; it is not checked against the
// waves here.
std::vector<ItemCount> LoopReward(const LevelDataClass& level, int waves, bool b_firstClear)
{
    std::vector<ItemCount> rewards;
    for (const std::string* cell : {&level.item1, &level.item2, &level.item3, &level.item4, &level.item5}) {
        const ItemCount full = ReadReward(*cell);
        if (full.count <= 0 || (IsOnlyForFirstClear(*cell) && !b_firstClear)) continue;

        const int64_t share = ShareOfReward(full.count, waves);
        if (share > 0) rewards.push_back({full.item, share});
    }
    return rewards;
}

}  // namespace MyGame::Rules
