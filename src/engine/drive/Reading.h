#pragma once
#include <string>
#include <vector>

namespace engine {

// What a player can tell off the screen, without what lies below a panel that fills it: a line for each button, card or
// row, with its texts, the names of its pictures, how full its bars are, and whether it is grey.
// With `b_onlyFixed` only texts that come from a term and were filled in by nobody else.
std::vector<std::string> ReadScreen(bool b_onlyFixed);

}  // namespace engine
