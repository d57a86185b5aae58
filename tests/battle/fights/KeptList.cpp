#include "battle/fights/KeptList.h"

#include <algorithm>
#include <filesystem>

#include "battle/fights/SideBySide.h"
#include "engine/core/OrderedMap.h"
#include "engine/storage/Files.h"
#include "engine/text/Numbers.h"
#include "rules/Cells.h"
#include "testing.h"

using engine::OrderedMap;

void KeptList::Head(const std::string& title) { entries.push_back({.head = title}); }

int KeptList::Add(const std::string& name, Fight fight, int like)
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
            const size_t space = std::min(part.rfind(' '), part.size() - 1);
            numbers[topic + " " + std::string(part.substr(0, space))] = part.substr(space + 1);
        }
    }
    return numbers;
}

static std::string Changes(std::string_view from, std::string_view to)
{
    auto before = NumbersOf(from), after = NumbersOf(to);
    for (const auto& [what, number] : before) after.try_emplace(what, "0");
    std::string changes;
    for (const auto& [what, number] : after) {
        const std::string was = before.try_emplace(what, "0").first->second;
        if (was != number) changes += ", " + what + " " + was + " > " + number;
    }
    return changes.empty() ? "nothing" : changes.substr(2);
}

std::string KeptList::Tell() const
{
    const std::vector<std::string> told = TellSideBySide(fights);
    std::string list =
        "Each line tells what came of a short fight in the real game. States such as \"slowed\" are seconds, of all "
        "units "
        "together;\nattributes are means. \"a > b\": it is like the fight named before, but for this. A test compares "
        "it: "
        "see tests/README.md.\n";
    auto next = told.begin();
    for (const auto& [head, name, like] : entries) {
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

// ---- what has changed since it was kept

// "Gunner, role" to its parts.
static OrderedMap<std::string, std::vector<std::string>> LinesOf(const std::string& list)
{
    OrderedMap<std::string, std::vector<std::string>> lines;
    for (const std::string_view line : MyGame::Rules::Pieces(list, '\n'))
        if (const size_t colon = line.find(": "); colon != std::string::npos)
            for (const std::string_view part : MyGame::Rules::Pieces(line.substr(colon + 1), ','))
                lines[std::string(engine::Trimmed(line.substr(0, colon)))].emplace_back(engine::Trimmed(part));
    return lines;
}

static std::string Missing(const std::vector<std::string>& parts, std::vector<std::string> in)
{
    std::string missing;
    for (const std::string& part : parts)
        if (const auto found = std::ranges::find(in, part); found != in.end())
            in.erase(found);
        else
            missing += (missing.empty() ? "" : ", ") + part;
    return missing;
}

void CompareWithKept(const std::string& list, const std::string& file)
{
    const std::string kept = engine::Files::Read("docs/" + file).value_or("");
    if (list == kept) return;

    auto before = LinesOf(kept), after = LinesOf(list);
    for (const auto& [name, parts] : before) after.try_emplace(name);
    constexpr int mostShown = 20;
    int count = 0;
    std::string changes;
    for (const auto& [name, parts] : after) {
        const std::string gone = Missing(before[name], parts), come = Missing(parts, before[name]);
        if ((gone.empty() && come.empty()) || ++count > mostShown) continue;
        changes += name + "\n    was " + gone + "\n    is  " + come + "\n";
    }
    if (count > mostShown) changes += "and " + std::to_string(count - mostShown) + " more lines\n";
    const std::string beside = std::filesystem::relative(engine::Device::ProgramFolder()) / file;
    engine::Files::Write(beside, list);
    FAIL_CHECK("docs/" << file << " tells it otherwise:\n"
                       << changes << "Is that what players are meant to get, then\n    cp " << beside << " docs/"
                       << file);
}
