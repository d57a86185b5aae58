#pragma once
#include <span>
#include <string>
#include <string_view>

#include "data/Store.h"
#include "rules/Items.h"

// What the store sells and how often.
namespace MyGame::Rules {

// The name under which the purchases left of a gift pack are kept.
std::string_view LimitType(GfitPackType kind);

// "20=300|r11=1|t5=2": 300 of item 20, one role 11, talent 5 (its number is only the grade to show).
Goods ReadPack(std::string_view content);

// Two lines of the diamond store sell gold by hours of idle income, on top of their count; 0 for the others.
int HoursOfGold(int diamondLine);

// Paid diamonds come threefold the first time, and once more after each special day.
constexpr int firstTimeDiamonds = 3;

struct SpecialDay {
    std::string_view start;
    int minutesAgo = 0;
};
// The counter that a purchase of `diamonds` would use up to get more; empty when nothing is left.
template <class Counters>
std::string FirstTimeCounter(int diamonds, std::span<const SpecialDay> days, const Counters& used)
{
    std::string counter = "firstBuyDiamond" + std::to_string(diamonds);
    if (!used.contains(counter)) return counter;

    for (const SpecialDay& day : days) {
        if (day.minutesAgo < 1 || day.minutesAgo > 1440) continue;
        counter += "_doubleDay_";
        for (char sign : day.start) counter += sign == '-' ? '/' : sign;
        if (!used.contains(counter)) return counter;
    }
    return "";
}

}  // namespace MyGame::Rules
