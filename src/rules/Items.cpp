/*
 * Adds items to a stock up to its limit, and to lists of sums.
 */
#include "rules/Items.h"

#include <algorithm>

namespace MyGame::Rules {

// Stamina 178 plus 5 gives 180; the surplus is lost.
int64_t StockAfterAdding(int item, int64_t stock, int64_t added)
{
    return std::min(stock + added, item == Item::stamina ? mostStamina : mostOfOneItem);
}

// A new item goes to the end, so the list keeps the order of first appearance.
void AddTo(std::vector<ItemCount>& sums, const ItemCount& more)
{
    const auto sum = std::ranges::find(sums, more.item, &ItemCount::item);
    if (sum == sums.end())
        sums.push_back(more);
    else
        sum->count += more.count;
}

}  // namespace MyGame::Rules
