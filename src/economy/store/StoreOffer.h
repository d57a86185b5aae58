#pragma once
#include <string>
#include <utility>
#include <vector>

#include "data/Store.h"

namespace MyGame {

// Something on sale, known by its store and its line there. What it answers follows the player's state.
struct StoreOffer {
    std::string typeName;  // "random", "diamond", "money", "giftPack", "rolePack" or "vipCard"
    int _storItLine = 0;

    static int LinesOf(const std::string& typeName);
    const StoreItemDataClass& Row() const;
    const char* BuyFunction() const;  // of the backend

    std::string Title() const;
    // "20" and "300" for an item, "r11" for a role, "t5" for a talent; counts as players read them.
    std::vector<std::pair<std::string, std::string>> Contents() const;
    std::string Price() const;  // with its currency; only the number where an item pays for it

    bool ForRealMoney() const;  // and not free
    bool CanChooseCount() const;
    bool CanPay(int count) const;

    static constexpr int unlimited = -1;
    int Remaining() const;  // purchases left
    bool IsOpen() const;    // some packs wait until a layer is cleared

    // The counter that makes a purchase of diamonds three times as large; empty when it has been used up.
    std::string DoubleKeyName() const;

    static std::vector<StoreOffer> PacksOf(GfitPackType kind);
    static bool Owns(GfitPackType kind);  // bought packs last: the passes, and no more ads

    void MarkBought(int count) const;  // as the backend has booked it
    bool operator==(const StoreOffer&) const = default;
};

}  // namespace MyGame
