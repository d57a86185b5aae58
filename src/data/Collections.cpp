/*
 * Lets an index from 0 to end - 1 through and throws for others.
 */
#include "data/Collections.h"

#include "engine/core/Log.h"

namespace MyGame {

int CheckedIndex(int index, int end)
{
    if (index < 0 || index >= end) throw engine::Error("no place " + std::to_string(index) + " in a collection");
    return index;
}

}  // namespace MyGame
