#include "rules/Items.h"

#include <algorithm>

namespace MyGame::Rules {

int64_t StockAfterAdding(int item, int64_t stock, int64_t added)
{
    return std::min(stock + added, item == Item::stamina ? mostStamina : mostOfOneItem);
}

}  // namespace MyGame::Rules
