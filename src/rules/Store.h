#pragma once
#include <algorithm>
#include <span>
#include <string>
#include <string_view>

#include "data/Store.h"
#include "rules/Items.h"
#include "rules/Reward.h"

// What the store sells and how often.
namespace MyGame::Rules {

// The name under which the purchases left of a gift pack are kept.
std::string_view GetLimitPackType(GfitPackType kind);

// "20=300|r11=1|t5=2": 300 of item 20, one role 11, talent 5 (its number is only the grade to show).
Goods ReadPack(std::string_view packContent);

// The same in its order. The count of a talent is that grade.
std::vector<Reward> PackEntries(std::string_view packContent);

// Two lines of the diamond store sell gold by hours of idle income, on top of their count; 0 for the others.
int HoursOfGold(int diamondLine);

// The random store: its offer changes by itself, or for gold. The player must have more than the price.
constexpr int linesOfOffer = 6;
constexpr int secondsOfOffer = 43200;
constexpr int goldOfRefresh = 1000;
constexpr int refreshesPerDay = 3;

// Boxes for an ad or for diamonds, each kind so often a day.
constexpr int _maxNoCdCount = 3;
constexpr int staminaInBox = 15;
constexpr int hoursOfGoldBox = 2;
inline int DiamondsOfStaminaBox(int boxesLeft) { return 1100 - 100 * boxesLeft; }
int GoldInBox(const TableRef<StoreItemDataClass>& diamondStore, int goldPerMinute);

// Books a purchase of `count` on the player's named counters.
template <class Counters>
void SaveUse(Counters& counters, const StoreItemDataClass& row, int count)
{
    const int price = int(std::clamp<int64_t>(int64_t(row._needCount) * count, 0, INT32_MAX));
    if (row.giftPackType == GfitPackType::firstPayPack)
        ++counters["firstPay"];
    else if (row._needItem == Item::realMoney)
        counters["useMoney"] += price;
    else if (row._needItem == Item::diamonds)
        counters["useDiamond"] += price;

    // A pack of the chain empties the piggy bank, which fills up with battles.
    if (row.giftPackType == GfitPackType::linkagePack) counters["victoryXunHuanCount"] = 0;
}

// Paid diamonds come threefold the first time, and once more on each special day. What a player was promised at the
// end of that day still holds for a moment.
constexpr int firstTimeDiamonds = 3;
constexpr int minutesOfPromise = 2;

struct SpecialDay {
    std::string_view start;
    int minutesAgo = 0;
};
// The counter that a purchase of `diamonds` would use up to get more; empty when nothing is left.
template <class Counters>
std::string FirstTimeCounter(int diamonds, std::span<const SpecialDay> days, const Counters& used, int grace = 0)
{
    std::string counter = "firstBuyDiamond" + std::to_string(diamonds);
    if (!used.contains(counter)) return counter;

    for (const SpecialDay& day : days) {
        if (day.minutesAgo < 1 || day.minutesAgo > 1440 + grace) continue;
        counter += "_doubleDay_";
        for (char sign : day.start) counter += sign == '-' ? '/' : sign;
        if (!used.contains(counter)) return counter;
    }
    return "";
}

}  // namespace MyGame::Rules
