/*
 * Collects fights under headings, runs them all at once and prints their answers as one list. A
 * fight that names another is printed as a difference: both answers are cut into named numbers,
 * which are then compared as text.
 */
#include "battle/fights/FightList.h"

#include <algorithm>

#include "battle/fights/SideBySide.h"
#include "engine/core/OrderedMap.h"
#include "engine/text/Numbers.h"
#include "rules/Cells.h"

using engine::OrderedMap;

// The title must not be empty: Tell takes an entry without a head for a fight and would use up an
// answer for it.
void FightList::Head(const std::string& title) { entries.push_back({.head = title}); }

// The answer is the place among the fights alone, headings not counted, and is what a later fight
// passes as like.
int FightList::Add(const std::string& name, Fight fight, int like)
{
    entries.push_back({.name = name, .like = like});
    fights.push_back(std::move(fight));
    return int(fights.size()) - 1;
}

// ---- what a fight changes

// "role range" to "15.8".
static OrderedMap<std::string, std::string> NumbersOf(std::string_view told)
{
    OrderedMap<std::string, std::string> numbers;
    for (const std::string_view line : MyGame::Rules::Pieces(told, '\n')) {
        const size_t colon = line.find(": ");
        if (colon == std::string::npos) continue;
        const std::string topic(line.substr(0, colon));
        for (std::string_view part : MyGame::Rules::Pieces(line.substr(colon + 1), ',')) {
            part = engine::Trimmed(part);
            // Names may hold spaces, so the last space parts name and number: "attack power 41.2"
            // under "role" becomes "role attack power" and "41.2".
            const size_t space = std::min(part.rfind(' '), part.size() - 1);
            numbers[topic + " " + std::string(part.substr(0, space))] = part.substr(space + 1);
        }
    }
    return numbers;
}

static std::string Changes(std::string_view from, std::string_view to)
{
    auto before = NumbersOf(from), after = NumbersOf(to);
    // Notes leave out what never happened, so a name missing on either side counts as 0. A fall
    // that only the second fight has reads "role falls 0 > 1".
    for (const auto& [what, number] : before) after.try_emplace(what, "0");
    std::string changes;
    for (const auto& [what, number] : after) {
        const std::string was = before.try_emplace(what, "0").first->second;
        if (was != number) changes += ", " + what + " " + was + " > " + number;
    }
    return changes.empty() ? "nothing" : changes.substr(2);
}

std::string FightList::Tell() const
{
    const std::vector<std::string> told = TellSideBySide(fights);
    std::string list =
        R"(Each line tells what came of a short fight in the real game. States such as "slowed" are seconds,
of all units together; attributes are means. "a > b": as in the fight named before, but for this.
A test compares it with the game: see tests/README.md.
)";
    auto next = told.begin();
    for (const auto& [head, name, like] : entries) {
        // Only fights move next on, which keeps it in step with the answers. All are known by now,
        // so told[like] is there whatever the order.
        if (!head.empty())
            list += "\n# " + head + "\n";
        else if (const std::string& own = *next++; like != none)
            list += "    " + name + ": " + Changes(told[like], own) + "\n";
        else
            for (const std::string_view line : MyGame::Rules::Pieces(own, '\n'))
                list += name + ", " + std::string(line) + "\n";
    }
    return list;
}
