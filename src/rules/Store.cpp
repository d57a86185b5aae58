#include "rules/Store.h"

#include <algorithm>

#include "rules/Cells.h"

namespace MyGame::Rules {

std::string_view LimitType(GfitPackType kind)
{
    constexpr std::string_view types[] = {"NULL", "once", "day", "week", "rolePack", "once", "once", "NULL"};
    return size_t(kind) < std::size(types) ? types[size_t(kind)] : "once";
}

Goods ReadPack(std::string_view content)
{
    Goods goods;
    for (std::string_view entry : Pieces(content)) {
        const size_t digits = std::min(entry.find_first_of("0123456789"), entry.size());
        const std::string_view key = entry.substr(0, digits);
        const std::vector<int> numbers = Numbers(entry.substr(digits), '=');
        if (numbers.size() < 2) continue;

        if (key.find('t') != key.npos)
            goods.talents.push_back(numbers[0]);
        else if (key.find('r') != key.npos)
            goods.roles.push_back({numbers[0], numbers[1]});
        else
            goods.items.push_back({numbers[0], numbers[1]});
    }
    return goods;
}

int HoursOfGold(int diamondLine) { return diamondLine == 1 ? 2 : diamondLine == 3 ? 12 : 0; }

// The same as the diamond store's line for these hours.
int GoldInBox(const TableRef<StoreItemDataClass>& diamondStore, int goldPerMinute)
{
    return diamondStore[1]._count + goldPerMinute * hoursOfGoldBox * 60;
}

}  // namespace MyGame::Rules
