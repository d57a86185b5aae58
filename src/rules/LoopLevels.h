#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "rules/Items.h"

namespace MyGame {
struct LevelDataClass;
}

// The loop mode: layers 0, 1, 2 and so on, 31 waves each. A player's levels are pairs of a level id,
// "1|40003", and the most waves held there; more than 30 mean that the layer is cleared.
namespace MyGame::Rules {

constexpr int loopMode = 40000;
constexpr int wavesOfLayer = 31;
constexpr ItemCount priceOfBattle{Item::stamina, 5};

inline bool IsCleared(int waves) { return waves >= wavesOfLayer; }

// A lost level has an entry too, so only these tell what was won.
bool IsWon(const std::map<std::string, int>& levels, const std::string& levelID);
int LevelsWon(const std::map<std::string, int>& levels);

inline float LayerProgress(int waves) { return float(waves) / float(wavesOfLayer); }

std::string LoopLevelID(int layer, int mode = loopMode);
int LayerOf(std::string_view levelID, int mode = loopMode);  // -1 for an id of another mode

// Only the furthest layer decides. -1 cleared: none yet.
template <class Levels>
int NextLayer(const Levels& levels, int mode = loopMode);
template <class Levels>
int HighestClearedLayer(const Levels& levels)
{
    return NextLayer(levels) - 1;
}

// A reward cell with a third part: "20|50|888".
inline bool IsOnlyForFirstClear(std::string_view cell) { return cell.find("888") != cell.npos; }

// What a battle of `waves` waves pays. Some rewards wait for the first time the layer is cleared.
std::vector<ItemCount> LoopReward(const LevelDataClass& level, int waves, bool b_firstClear);

template <class Levels>
int NextLayer(const Levels& levels, int mode)
{
    int furthest = 0;
    int wavesThere = 0;
    for (const auto& [id, waves] : levels) {
        const int layer = LayerOf(id, mode);
        if (layer < furthest) continue;
        furthest = layer;
        wavesThere = waves;
    }
    return IsCleared(wavesThere) ? furthest + 1 : furthest;
}

}  // namespace MyGame::Rules
