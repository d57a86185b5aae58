/*
 * Finds the node after the last one taken, and a node's price by its place in the row's cells.
 */
#include "rules/Technology.h"

#include "data/Talents.h"
#include "rules/Cells.h"

namespace MyGame::Rules {

TechnologyNode NextTechnology(TechnologyNode last)
{
    // {0, -1} leads to {0, 0}, and {4, 2} to {5, 0}.
    if (last.node < 2) return {last.line, last.node + 1};
    return {last.line + 1, 0};
}

ItemCount TechnologyPrice(const TechnologyDataClass& row, int node)
{
    return {NumberAt(row._needItem, node), NumberAt(row._needCount, node)};
}

}  // namespace MyGame::Rules
