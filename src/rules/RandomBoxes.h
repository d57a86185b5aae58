#pragma once
#include <span>
#include <string_view>

#include "rules/Items.h"

// Boxes of three qualities. Opening them earns points, and points earn further boxes in a fixed cycle.
namespace MyGame::Rules {

struct BoxQuality {
    std::string_view name;
    int item;
    int points;      // for each opened box
    int needPoints;  // for a box of this quality as a reward
};
constexpr BoxQuality boxQualities[] = {
    {"A", Item::boxA, 5, 50}, {"S", Item::boxS, 10, 100}, {"SS", Item::boxSS, 30, 300}};

constexpr int qualityShunXu[] = {0, 1, 0, 0, 1, 0, 0, 0, 1, 2};  // the cycle: qualities of the reward boxes

}  // namespace MyGame::Rules
