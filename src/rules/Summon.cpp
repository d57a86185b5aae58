/*
 * Looks up the fixed offers for summoning and works out the summon level from a table of needed
 * summons.
 */
#include "rules/Summon.h"

namespace MyGame::Rules {

SummonOffer OfferOfSummon(int kind)
{
    constexpr SummonOffer offers[] = {{{Item::roleTicket, 1}, 1},
                                      {ticketsOfTenSummons, 10},
                                      {{Item::diamonds, 150}, 1},
                                      {{Item::diamonds, 1350}, 10}};
    return kind >= 1 && kind <= 4 ? offers[kind - 1] : SummonOffer{};
}

int SummonLevel(const TableRef<MyDataClass>& dataGachaRole, int summons)
{
    int level = 0;
    int needed = 0;
    for (const MyDataClass& row : dataGachaRole) {
        ++level;
        // The needs add up: with counts 10 and 20, 10 summons make level 2, and 30 fill both rows.
        needed += int(row._count);
        if (summons < needed) return level;
    }
    return topSummonLevel;
}

}  // namespace MyGame::Rules
