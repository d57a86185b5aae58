#pragma once
#include <cstdint>
#include <vector>

// Items are counted by their line in the item table. These lines have a meaning of their own.
namespace MyGame::Item {

constexpr int gold = 1;
constexpr int lordExperience = 4;
constexpr int breakthroughStone = 5;
constexpr int stamina = 6;
constexpr int talentExperience = 7;
constexpr int entryCrystal = 10;
constexpr int diamonds = 20;
constexpr int talentTicket = 36;
constexpr int roleTicket = 50;
constexpr int boxA = 55;
constexpr int boxS = 56;
constexpr int boxSS = 57;
constexpr int realMoney = 9999;  // only as a price: nobody owns it

}  // namespace MyGame::Item

namespace MyGame {

struct ItemCount {
    int item = 0;
    int64_t count = 0;

    bool operator==(const ItemCount&) const = default;
};

struct RoleCount {
    int role = 0;
    int count = 0;

    bool operator==(const RoleCount&) const = default;
};

// Whatever a player may be given, in the order in which it is shown. A talent stands once for each copy.
struct Goods {
    std::vector<ItemCount> items;
    std::vector<int> talents;
    std::vector<RoleCount> roles;
};

}  // namespace MyGame

namespace MyGame::Rules {

constexpr int64_t mostOfOneItem = INT32_MAX;
constexpr int64_t mostStamina = 180;

// The stock after `added` more of an item. Any addition of stamina, even of 0, lowers it to its limit.
int64_t StockAfterAdding(int item, int64_t stock, int64_t added);

// For lists that name each item once, with its sum.
void AddTo(std::vector<ItemCount>& sums, const ItemCount& more);

}  // namespace MyGame::Rules
