/*
 * Lists what a weapon's entry may turn into and makes keys for entries. EntryChoices and
 * FreeEntryKey both rest on KindName, because the limits are counted by looking for a kind's name
 * in the keys.
 */
#include "rules/WeaponEntries.h"

#include <algorithm>

#include "rules/Cells.h"

namespace MyGame::Rules {

std::vector<EntryChoice> EntryChoices(const WeaponDataClass& weapon, const TableRef<WeaponEntryDataClass>& dataEntry,
                                      int weaponQuality, int row, const WeaponEntries& entries,
                                      std::string_view replacedKey)
{
    constexpr int normalRows = 3;
    std::vector<EntryChoice> choices;
    // Rows 0 to 2 draw from entrys, later rows from entrysHigh.
    for (std::string_view item : Pieces(row < normalRows ? weapon.entrys : weapon.entrysHigh)) {
        const std::vector<int> lineAndLimit = Numbers(item, '_');
        const WeaponEntryDataClass& entry = dataEntry[lineAndLimit[0]];
        const std::string_view kind = KindName(entry.type);

        if (lineAndLimit.size() > 1 && replacedKey.find(kind) == replacedKey.npos) {
            const std::string ofThisKind = std::string(kind) + "+";
            const auto held = std::ranges::count_if(
                entries, [&](const auto& own) { return own.first.find(ofThisKind) != std::string::npos; });
            if (held >= lineAndLimit[1]) continue;
        }
        choices.push_back({entry.type, weaponQuality < 4 ? entry.quality3_area : entry.quality4_area});
    }
    return choices;
}

std::string_view KindName(WeaponEntry kind)
{
    static const std::vector<std::string_view> names = Pieces(MemberNames(kind), ',');
    if (size_t(kind) >= names.size()) return {};
    const std::string_view name = names[size_t(kind)];
    return name.substr(name.find_first_not_of(' '));
}

std::string FreeEntryKey(WeaponEntry kind, const WeaponEntries& entries)
{
    // With "critP+" and "critP++" held, the next free key is "critP+++".
    std::string key = std::string(KindName(kind)) + "+";
    while (entries.contains(key)) key += "+";
    return key;
}

}  // namespace MyGame::Rules
