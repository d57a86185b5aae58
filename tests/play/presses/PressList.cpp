/*
 * Works on the list as text and tells its lines apart by their indentation: none for a way, four
 * spaces and "|" for what its panel shows, other indented lines for presses. Removing repeats
 * takes two passes, since a press may open a panel whose own way comes later. Comparing two lists
 * and splitting one into named pieces need a single pass over each.
 */
#include "play/presses/PressList.h"

#include <algorithm>
#include <iterator>
#include <map>
#include <set>
#include <sstream>

#include "engine/text/Numbers.h"

using engine::Trimmed;

namespace PressList {

static std::set<std::string> PanelsWithWay(const std::string& list)
{
    std::set<std::string> panels;
    std::string line;
    for (std::istringstream lines(list); std::getline(lines, line);)
        if (const size_t mark = line.find(panelMark); mark != line.npos) panels.insert(line.substr(mark + 1));
    return panels;
}

static std::string WithoutContent(std::string line, const std::set<std::string>& ofPanels)
{
    for (size_t begin; (begin = line.find(contentMark)) != line.npos;) {
        // The marks come in pairs, and the panel's name lies between the last space and the first
        // mark. Of "opens shop", mark, content, mark, only "opens shop" is left if the shop has a
        // way of its own.
        const size_t end = line.find(contentMark, begin + 1), name = line.rfind(' ', begin) + 1;
        const bool b_told = ofPanels.contains(line.substr(name, begin - name));
        const std::string content = line.substr(begin + 1, end - begin - 1);
        line = line.substr(0, begin) + (b_told ? "" : content) + line.substr(end + 1);
    }
    return line;
}

std::string WithoutRepeats(const std::string& list)
{
    const std::set<std::string> panels = PanelsWithWay(list);
    std::map<std::string, std::set<std::string>> told;  // by panel, until this way
    std::set<std::string> here;
    std::string line, panel, shorter;
    for (std::istringstream lines(list); std::getline(lines, line);) {
        if (const size_t mark = line.find(panelMark); mark != line.npos) {
            // Rows count as told only once the next way begins. So two equal rows in one panel
            // both stay, while a second way to that panel loses them.
            told[panel].merge(here);
            here.clear();
            panel = line.substr(mark + 1);
        } else if (!line.starts_with("    |")) {
            shorter += WithoutContent(line, panels) + '\n';
        } else if (!told[panel].contains(line)) {
            here.insert(line);
            shorter += line + '\n';
        }
    }
    return shorter;
}

// ---- in one session

using Shown = std::map<std::string, std::set<std::string>>;  // lines by way

static Shown WhatPanelsShow(const std::string& list)
{
    Shown shown;
    std::string line, way;
    for (std::istringstream lines(list); std::getline(lines, line);) {
        if (!line.starts_with(' ')) way = line;
        if (line.starts_with("    |")) shown[way].insert(line.substr(4));
    }
    return shown;
}

std::string AfterTheOthers(const std::string& list, const std::string& later)
{
    const Shown before = WhatPanelsShow(list);
    std::string changes;
    for (const auto& [way, now] : WhatPanelsShow(later)) {
        const auto old = before.find(way);
        // Only ways that show rows in both lists are compared. Rows are sets here, so their order
        // and number make no difference.
        if (old == before.end() || old->second == now) continue;
        changes += way + ", after the others\n";
        for (const std::string& line : now)
            if (!old->second.contains(line)) changes += "    + " + line + '\n';
        for (const std::string& line : old->second)
            if (!now.contains(line)) changes += "    - " + line + '\n';
    }
    return changes;
}

KeptLines ReadLines(const std::string& list)
{
    KeptLines pieces;
    std::string line, age, way, button;
    for (std::istringstream lines(list); std::getline(lines, line);) {
        if (line.starts_with('#')) age = line;
        if (!line.starts_with(' ')) way = age + ", " + line;
        if (!line.starts_with("    ")) continue;
        if (line.starts_with("    |")) {
            pieces[way].push_back(line.substr(6));
            continue;
        }
        const size_t end = std::min(line.find(": "), line.size() - 2);
        const std::string name(Trimmed(line.substr(0, end)));
        // Four spaces begin a button, and deeper lines belong to it: "again" below btn_buy is kept
        // under "btn_buy, again".
        if (line[4] != ' ') button = name;
        std::vector<std::string>& here = pieces[way + " > " + button + (name == button ? "" : ", " + name)];
        // The added "; " ends the last piece like the others: "items Gold 140 -> 20; says Done"
        // gives two.
        std::string rest = line.substr(end + 2) + "; ";
        for (size_t cut; (cut = rest.find("; ")) != rest.npos; rest.erase(0, cut + 2))
            here.push_back(rest.substr(0, cut));
    }
    return pieces;
}

}  // namespace PressList
