/*
 * Turns the text of a pack's contents into rewards and answers what a few fixed store lines yield.
 * PackEntries does the reading and ReadPack sorts its result into talents, roles and items, so
 * both follow the same rules.
 */
#include "rules/Store.h"

#include <algorithm>

#include "rules/Cells.h"

namespace MyGame::Rules {

std::string_view GetLimitPackType(GfitPackType kind)
{
    constexpr std::string_view types[] = {"NULL", "once", "day", "week", "rolePack", "once", "once", "NULL"};
    // The cast makes a negative kind a huge index, so it ends at "once" like a kind beyond the
    // table.
    return size_t(kind) < std::size(types) ? types[size_t(kind)] : "once";
}

Goods ReadPack(std::string_view packContent)
{
    Goods goods;
    for (const Reward& entry : PackEntries(packContent)) {
        if (entry.kind == Reward::Kind::talent) goods.talents.push_back(entry.line);
        if (entry.kind == Reward::Kind::role) goods.roles.push_back({entry.line, int(entry.count)});
        if (entry.kind == Reward::Kind::item) goods.items.push_back({entry.line, entry.count});
    }
    return goods;
}

std::vector<Reward> PackEntries(std::string_view packContent)
{
    std::vector<Reward> entries;
    for (std::string_view entry : Pieces(packContent)) {
        // The letters before the first digit tell the kind: "r11=1" gives "r" and the numbers 11
        // and 1.
        const size_t digits = std::min(entry.find_first_of("0123456789"), entry.size());
        const std::string_view key = entry.substr(0, digits);
        const std::vector<int> numbers = Numbers(entry.substr(digits), '=');
        if (numbers.size() < 2) continue;

        const Reward::Kind kind = key.find('t') != key.npos   ? Reward::Kind::talent
                                  : key.find('r') != key.npos ? Reward::Kind::role
                                                              : Reward::Kind::item;
        entries.push_back({kind, numbers[0], numbers[1]});
    }
    return entries;
}

// GoldInBox pairs row 1 with hoursOfGoldBox, so the 2 hours here must match that constant.
int HoursOfGold(int diamondLine) { return diamondLine == 1 ? 2 : diamondLine == 3 ? 12 : 0; }

// The same as the diamond store's line for these hours.
int GoldInBox(const TableRef<StoreItemDataClass>& diamondStore, int goldPerMinute)
{
    return diamondStore[1]._count + goldPerMinute * hoursOfGoldBox * 60;
}

}  // namespace MyGame::Rules
