#pragma once
#include <string_view>
#include <vector>

#include "rules/Items.h"

// Lists inside the cells of a table, such as "100|200|300".
namespace MyGame::Rules {

// Empty pieces are left out.
std::vector<std::string_view> Pieces(std::string_view cell, char separator = '|');

// A piece that is no whole number counts as 0.
std::vector<int> Numbers(std::string_view cell, char separator = '|');

std::vector<float> Decimals(std::string_view cell);

// Entry `at` of a list of numbers; 0 when the list is shorter.
int NumberAt(std::string_view cell, size_t at);

// "20|50": item and count. A count of 0 for a cell without a reward ("0" or empty).
ItemCount ReadReward(std::string_view cell);

}  // namespace MyGame::Rules
