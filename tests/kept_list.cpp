/*
 * Compares a list that a case has made with the one kept in docs, and reports what differs by
 * entry rather than by line. CompareWithKept turns both texts into KeptLines with the reader it is
 * given. Changes then looks for parts that went or came under each name, and FirstDifference steps
 * in when it finds none although the texts differ. The reader has to suit the format of the list,
 * since what it skips cannot be told as a change.
 */
#include "kept_list.h"

#include <algorithm>
#include <filesystem>

#include "engine/storage/Files.h"
#include "engine/text/Numbers.h"
#include "rules/Cells.h"
#include "testing.h"

using MyGame::Rules::Pieces;

// The name ends at the first colon with a blank behind it, and lines without one are skipped.
// Names that occur twice gather their parts in one entry.
KeptLines ReadNamedLines(const std::string& list)
{
    KeptLines lines;
    for (const std::string_view line : Pieces(list, '\n'))
        if (const size_t colon = line.find(": "); colon != std::string::npos)
            for (const std::string_view part : Pieces(line.substr(colon + 1), ','))
                lines[std::string(engine::Trimmed(line.substr(0, colon)))].emplace_back(engine::Trimmed(part));
    return lines;
}

// A line that starts with a blank belongs to the last line that did not. A name with no parts
// below it makes no entry.
KeptLines ReadHeadedLines(const std::string& list)
{
    KeptLines lines;
    std::string name;
    for (const std::string_view line : Pieces(list, '\n'))
        if (line.starts_with(' '))
            lines[name].emplace_back(engine::Trimmed(line));
        else
            name = line;
    return lines;
}

// Each match is taken out of the copy, so repeated parts count: of two equal parts, one is missing
// if the other list has it once.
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

// For lists with the same parts in another order.
static std::string FirstDifference(const std::string& before, const std::string& after)
{
    const std::string same(before.begin(), std::ranges::mismatch(before, after).in1);
    // Goes back to the start of the line in which the texts part. Without a line break rfind gives
    // npos, and adding 1 makes it 0, the start of the text.
    const size_t start = same.rfind('\n') + 1;
    const auto line = [start](const std::string& list) { return list.substr(start, list.find('\n', start) - start); };
    return "the order, first in line " + std::to_string(std::ranges::count(same, '\n') + 1) + "\n    was " +
           line(before) + "\n    is  " + line(after) + "\n";
}

static std::string Changes(KeptLines before, KeptLines after)
{
    // Gives entries that have vanished an empty place in the new list, so that one loop over it
    // meets every name. New names get theirs in the old list through before[name].
    for (const auto& [name, parts] : before) after.try_emplace(name);
    constexpr int mostShown = 20;
    int count = 0;
    std::string changes;
    for (const auto& [name, parts] : after) {
        const std::string gone = Missing(before[name], parts), come = Missing(parts, before[name]);
        // Goes on counting beyond the limit: 23 changed entries show 20 and then "and 3 more
        // entries".
        if ((gone.empty() && come.empty()) || ++count > mostShown) continue;
        changes += name + "\n    was " + gone + "\n    is  " + come + "\n";
    }
    if (count > mostShown) changes += "and " + std::to_string(count - mostShown) + " more entries\n";
    return changes;
}

void CompareWithKept(const std::string& list, const std::string& file, KeptLines (*read)(const std::string& list))
{
    // Relative to the project folder, which main makes the current one, so the printed command
    // works from there.
    const std::string folder = std::filesystem::relative(engine::Device::ProgramFolder()) / "changed";
    const std::string kept = engine::Files::Read("docs/" + file).value_or("");
    if (list == kept) {
        // A list from an earlier failure would otherwise be taken over together with the others.
        std::filesystem::remove(folder + "/" + file);
        return;
    }

    std::filesystem::create_directories(folder);
    engine::Files::Write(folder + "/" + file, list);
    std::string changes = Changes(read(kept), read(list));
    if (changes.empty()) changes = FirstDifference(kept, list);
    // Marks the case as failed but lets it go on.
    FAIL_CHECK("docs/" << file << " tells it otherwise:\n"
                       << changes << "Is that what players are meant to get, then take over all lists that changed:\n"
                       << "    mv " << folder << "/* docs/");
}
