#include "kept_list.h"

#include <algorithm>
#include <filesystem>

#include "engine/storage/Files.h"
#include "engine/text/Numbers.h"
#include "rules/Cells.h"
#include "testing.h"

KeptLines ReadKeptLines(const std::string& list)
{
    KeptLines lines;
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

void CompareWithKept(const std::string& list, const std::string& file, KeptLines (*read)(const std::string& list))
{
    const std::string kept = engine::Files::Read("docs/" + file).value_or("");
    if (list == kept) return;

    KeptLines before = read(kept), after = read(list);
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
