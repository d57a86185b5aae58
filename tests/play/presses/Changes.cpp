/*
 * Puts the difference between two moments of the game into one line, each piece led by "; ".
 * Belongings are flattened into named entries and compared by name. The screen is read into
 * sightings, and those with equal words on both sides are dropped before the rest are paired by
 * place and compared word by word. Clock times are masked in values and words, so a countdown
 * alone is no change.
 */
#include "play/presses/Changes.h"

#include <algorithm>
#include <regex>
#include <set>

#include "account/player/SaveManager.h"
#include "data/Items.h"
#include "data/Roles.h"
#include "data/Talents.h"
#include "engine/drive/Reading.h"
#include "engine/text/Numbers.h"
#include "engine/ui/ScrollList.h"
#include "engine/ui/Text.h"
#include "ui/LG.h"
#include "ui/UIManager.h"

using namespace engine;

static std::string WithoutTimes(const std::string& text)
{
    // "9:05:07" and "123:00:59" both become "h:mm:ss", while "05:07" has only one colon and stays.
    static const std::regex time(R"(\d+:\d\d:\d\d)");
    return std::regex_replace(text, time, "h:mm:ss");
}

// ---- what the player has

using Entries = std::map<std::string, std::string>;  // "items Gold": "12000"

static std::string NameOfEntry(const std::string& list, const Json& key)
{
    const MyGame::SaveManager& tables = *MyGame::SaveManager::me;
    static const std::set<std::string> ofRoles = {"levels",       "breakthroughs", "role chips",
                                                  "worn talents", "weapons",       "first dates"};
    // Only the plain name of a list finds a table. Further down, where the name has already grown
    // to something like "levels Anna", the key is dumped as it is.
    if (list == "items") return MyGame::LG::St(tables.dataItemM[key].name);
    if (ofRoles.contains(list)) return MyGame::LG::St(tables.dataTankM[key].name);
    if (list == "talents" || list == "talent chips") return MyGame::LG::St(tables.dataTalent[key].name);
    return key.dump();
}

// A map with numbers for keys comes as a list of pairs.
static void AddTo(Entries& all, const std::string& name, const Json& value)
{
    // An empty list passes too and then adds no entry at all. So [] before and [[3,5]] after reads
    // as a new entry, and the other way round as "gone".
    const bool b_map = value.is_array() && std::ranges::all_of(value, [](const Json& entry) {
                           return entry.is_array() && entry.size() == 2 && !entry[0].is_structured();
                       });
    if (b_map)
        for (const Json& entry : value) AddTo(all, name + " " + NameOfEntry(name, entry[0]), entry[1]);
    else if (value.is_object())
        for (const auto& [key, entry] : value.items()) AddTo(all, name + " " + key, entry);
    else
        all[name] = WithoutTimes(value.dump());
}

std::string Changes(const Belongings& before, const Belongings& after)
{
    Entries old, now;
    for (const auto& [name, value] : after) {
        // Both sides need the same names at the top: at() throws for one that before lacks, and
        // one that only before has is not looked at.
        if (before.at(name) == value) continue;
        AddTo(old, name, before.at(name));
        AddTo(now, name, value);
    }
    std::string list;
    for (const auto& [name, value] : now) {
        const auto had = old.find(name);
        if (had == old.end())
            list += "; " + name + ": " + value;
        else if (had->second != value)
            list += "; " + name + " " + had->second + " -> " + value;
    }
    for (const auto& [name, value] : old)
        if (!now.contains(name)) list += "; " + name + " gone";
    return list;
}

// ---- what the player sees

static std::string PlaceOf(const Object& object)
{
    const Ref<Object> parent = object.Parent();
    return (parent ? PlaceOf(*parent) + "/" : "") + object.GetName();
}

// A list that is too long ends in nothing, and one that is too short hides its end.
static float PagesOf(const ScrollList& list)
{
    const int axis = list.b_horizontal ? 0 : 1;
    // Content 900 high in a viewport of 600 gives 1.5 pages; above 1 there is something to scroll
    // to.
    return list.Content()->Size()[axis] / list.Viewport()->Size()[axis];
}

Screenful LookAtScreen()
{
    static const std::set<std::string> scenery = {"<ridge>", "<glow>",      "<rays>",
                                                  "<close>", "<shade_top>", "<shade_bottom>"};
    Screenful seen;
    // Numbers equal places in reading order, "row0", "row1", so that Changes can pair rows by
    // place.
    std::map<std::string, int> sameNames;
    const Object* last = nullptr;
    Ref<ScrollList> lastList;
    for (const SeenWord& word : ReadWords(false)) {
        if (scenery.contains(word.word)) continue;
        const Ref<ScrollList> list = word.object->GetInParents<ScrollList>();
        if (list && list != lastList && PagesOf(*list) > 1)
            seen.push_back({PlaceOf(*list->object), {"<list of " + PrintFixed(PagesOf(*list), 1) + " pages>"}});
        // The exchange stands first because it must run for each word, and || may skip its right
        // side. Another list starts a new sighting even under the same thing, else the words would
        // land on the entry just made for the list.
        if (std::exchange(lastList, list) != list || last != word.thing) {
            last = word.thing;
            const std::string place = PlaceOf(*word.thing);
            seen.push_back({place + std::to_string(sameNames[place]++), {}});
        }
        const Ref<Label> label = word.object->Get<Label>();
        // The colour becomes part of the word, so a price that turns red counts as a change.
        const bool b_lacking = label && label->colour == MyGame::UIManager::color_red;
        seen.back().words.push_back(WithoutTimes(word.word) + (b_lacking ? " in red" : ""));
    }
    return seen;
}

static std::string Joined(const std::vector<std::string>& words)
{
    std::string line;
    for (const std::string& word : words) line += (line.empty() ? "" : " | ") + word;
    return line;
}

std::string Sighting::Line() const { return Joined(words); }

// "Sign-in: - <red_point>": with the nearest text before, as a row can hold much.
static std::string Changes(const std::vector<std::string>& before, const std::vector<std::string>& after)
{
    // common[i][j] is the length of the longest common run of words, gaps allowed, from before[i]
    // and after[j] on. The extra row and column stay 0 for the ends. Filling from the back lets
    // the walk below go forwards.
    std::vector<std::vector<size_t>> common(before.size() + 1, std::vector<size_t>(after.size() + 1));
    for (size_t i = before.size(); i-- > 0;)
        for (size_t j = after.size(); j-- > 0;)
            common[i][j] =
                before[i] == after[j] ? common[i + 1][j + 1] + 1 : std::max(common[i + 1][j], common[i][j + 1]);

    std::string list, near;
    size_t i = 0, j = 0;
    while (i < before.size() || j < after.size()) {
        std::vector<std::string> old, now;
        while (i < before.size() || j < after.size()) {
            if (i < before.size() && j < after.size() && before[i] == after[j]) break;
            // Collects words until both sides stand on the same one. On a tie the old word goes
            // first: {"Level up", "140"} against {"Level up", "150"} puts 140 into old, then 150
            // into now, and gives "; Level up: 140 -> 150".
            if (j == after.size() || (i < before.size() && common[i + 1][j] >= common[i][j + 1]))
                old.push_back(before[i++]);
            else
                now.push_back(after[j++]);
        }
        if (!old.empty() || !now.empty()) {
            list += "; " + (near.empty() ? "" : near + ": ");
            list += old.empty()   ? "+ " + Joined(now)
                    : now.empty() ? "- " + Joined(old)
                                  : Joined(old) + " -> " + Joined(now);
        }
        // The inner loop stops only at a common word or with both sides used up, so here i and j
        // stand on equal words and can step together.
        if (i < before.size()) {
            if (!before[i].starts_with('<')) near = before[i];
            ++i, ++j;
        }
    }
    return list;
}

// A row that has only moved has not changed.
static void DropCommon(Screenful& before, Screenful& after)
{
    // Multisets keep count of equal rows: with two on one side and three on the other, two are
    // dropped from each and one is left to tell.
    std::multiset<std::vector<std::string>> common, old, now;
    for (const Sighting& each : before) old.insert(each.words);
    for (const Sighting& each : after) now.insert(each.words);
    std::ranges::set_intersection(old, now, std::inserter(common, common.end()));
    for (Screenful* screen : {&before, &after})
        std::erase_if(*screen, [left = common](const Sighting& each) mutable {
            const auto found = left.find(each.words);
            return found != left.end() && (left.erase(found), true);
        });
}

std::string Changes(Screenful before, Screenful after)
{
    DropCommon(before, after);
    std::string list;
    for (const Sighting& now : after) {
        const auto old = std::ranges::find(before, now.place, &Sighting::place);
        list += old == before.end() ? "; + " + Joined(now.words) : Changes(old->words, now.words);
        // Whatever stays in before has found no partner and is told as gone below.
        if (old != before.end()) before.erase(old);
    }
    for (const Sighting& old : before) list += "; - " + Joined(old.words);
    return list;
}

Screenful WhatIsNew(Screenful before, Screenful after)
{
    // The parameters are copies, so the caller's screens stay whole.
    DropCommon(before, after);
    return after;
}
