#pragma once
#include <optional>
#include <string_view>
#include <vector>

#include "rules/Items.h"

namespace MyGame {

// One entry of a list that a player is shown: so many of an item, a talent or a role.
struct Reward {
    enum class Kind { item, talent, role };
    Kind kind = Kind::item;
    int line = 0;  // in the table of its kind
    int64_t count = 1;

    // What copies of a known role or talent turned into: its chips, or an item once it is complete.
    int chips = 0;
    ItemCount worth;

    static Reward OfItem(const ItemCount& given) { return {Kind::item, given.item, given.count}; }
    static Reward OfTalent(int line) { return {Kind::talent, line, 1}; }
    static Reward OfRole(int line, int copies = 1) { return {Kind::role, line, copies}; }

    // "20|50" is an item, "r7|2" a role, "t12|3" a talent, whose second part is not read. None without a second part.
    static std::optional<Reward> Read(std::string_view text);

    bool operator==(const Reward&) const = default;
};

std::vector<Reward> RewardsOf(const std::vector<ItemCount>& items);

}  // namespace MyGame
