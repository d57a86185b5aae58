#pragma once
#include "data/Numbers.h"
#include "rules/Items.h"

// Summoning roles for tickets or diamonds.
namespace MyGame::Rules {

struct SummonOffer {
    ItemCount price;
    int roles = 0;
};
constexpr ItemCount ticketsOfTenSummons{Item::roleTicket, 10};

// Kinds 1 to 4; no roles for another one.
SummonOffer OfferOfSummon(int kind);

constexpr int summonPointsForSure = 50;  // so many roles of one pool bring a rate-up role

constexpr int topSummonLevel = 10;

// From 1 on, by all summons ever made. The first row that they have not filled up decides.
int SummonLevel(const TableRef<MyDataClass>& dataGachaRole, int summons);

}  // namespace MyGame::Rules
