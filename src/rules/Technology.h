#pragma once
#include "rules/Items.h"

namespace MyGame {
struct TechnologyDataClass;
}

// The technology track: rows of three nodes, taken strictly one after another.
namespace MyGame::Rules {

struct TechnologyNode {
    int line = 0;
    int node = -1;  // 0 to 2; -1 in line 0: nothing taken yet

    auto operator<=>(const TechnologyNode&) const = default;
};

TechnologyNode NextTechnology(TechnologyNode last);
ItemCount TechnologyPrice(const TechnologyDataClass& row, int node);
inline bool TechnologyIsOpen(int line, int lordLevel) { return lordLevel >= line; }

}  // namespace MyGame::Rules
