#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "data/Weapons.h"
#include "engine/core/OrderedMap.h"

// Further attributes of a weapon. The key of an entry is the name of its kind and as many "+" as it takes
// to tell it from its like: "critP++".
namespace MyGame::Rules {

using WeaponEntries = engine::OrderedMap<std::string, float>;

constexpr int rerollGold = 300;
constexpr int rerollCrystals = 10;

struct EntryChoice {
    WeaponEntry kind{};
    std::string_view range;  // "lowest|highest"; of a skill, the skills to draw from
};

// What entry `row` may become; the entry that goes does not count toward the limits.
std::vector<EntryChoice> EntryChoices(const WeaponDataClass& weapon, const TableRef<WeaponEntryDataClass>& dataEntry,
                                      int weaponQuality, int row, const WeaponEntries& entries,
                                      std::string_view replacedKey);

std::string_view KindName(WeaponEntry kind);
std::string FreeEntryKey(WeaponEntry kind, const WeaponEntries& entries);

}  // namespace MyGame::Rules
