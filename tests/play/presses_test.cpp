#include <sqlite3.h>
#include <sys/wait.h>

#include <regex>
#include <sstream>

#include "account/snapshot.h"
#include "data/Items.h"
#include "data/Roles.h"
#include "data/Talents.h"
#include "engine/drive/Reading.h"
#include "play/lobby_player.h"
#include "ui/LG.h"

using namespace engine;

namespace {

// Each press happens in a copy of the process, so none meets what another has changed. For that the accounts move into
// memory, and the settings are only read.
class AccountsInMemory {
public:
    AccountsInMemory() { sqlite3_auto_extension(reinterpret_cast<void (*)()>(Opened)); }
    ~AccountsInMemory() { sqlite3_cancel_auto_extension(reinterpret_cast<void (*)()>(Opened)); }

    static void Begin()
    {
        Files::Folders folders = Files::Where();
        folders.b_readOnly = true;
        Files::SetFolders(folders);

        REQUIRE(sqlite3_exec(accounts, "PRAGMA journal_mode = DELETE", nullptr, nullptr, nullptr) == SQLITE_OK);
        sqlite3_int64 size = 0;
        unsigned char* content = sqlite3_serialize(accounts, "main", &size, 0);
        REQUIRE(sqlite3_deserialize(accounts, "main", content, size, size,
                                    SQLITE_DESERIALIZE_FREEONCLOSE | SQLITE_DESERIALIZE_RESIZEABLE) == SQLITE_OK);
    }

private:
    static inline sqlite3* accounts = nullptr;

    static int Opened(sqlite3* connection, char**, const void*)
    {
        const std::string_view file = sqlite3_db_filename(connection, "main");
        if (file.find("/backend/") != file.npos) accounts = connection;
        return SQLITE_OK;
    }
};

std::string WithoutTimes(const std::string& text)
{
    static const std::regex time(R"(\d+:\d\d:\d\d)");
    return std::regex_replace(text, time, "h:mm:ss");
}

// ---- what the player has: "items Gold", "12000"

using Belongings = std::map<std::string, std::string>;

std::string NameOfEntry(const std::string& list, const Json& key)
{
    const MyGame::SaveManager& tables = *MyGame::SaveManager::me;
    static const std::set<std::string> ofRoles = {"levels",       "breakthroughs", "role chips",
                                                  "worn talents", "weapons",       "first dates"};
    if (list == "items") return MyGame::LG::St(tables.dataItemM[key].name);
    if (ofRoles.contains(list)) return MyGame::LG::St(tables.dataTankM[key].name);
    if (list == "talents" || list == "talent chips") return MyGame::LG::St(tables.dataTalent[key].name);
    return key.dump();
}

// A map with numbers for keys comes as a list of pairs.
void AddTo(Belongings& all, const std::string& name, const Json& value)
{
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

Belongings WhatThePlayerHas()
{
    Belongings all;
    for (const auto& [name, value] : MyGame::Snapshot()) AddTo(all, name, value);
    return all;
}

std::string Changes(const Belongings& before, const Belongings& after)
{
    std::string list;
    for (const auto& [name, value] : after) {
        const auto had = before.find(name);
        if (had == before.end())
            list += "; " + name + ": " + value;
        else if (had->second != value)
            list += "; " + name + " " + had->second + " -> " + value;
    }
    for (const auto& [name, value] : before)
        if (!after.contains(name)) list += "; " + name + " gone";
    return list;
}

// ---- what the player sees

struct Sighting {
    std::string place;
    std::vector<std::string> words;
};
using Screenful = std::vector<Sighting>;  // one for each button, card or row

std::string PlaceOf(const Object& object)
{
    const Ref<Object> parent = object.Parent();
    return (parent ? PlaceOf(*parent) + "/" : "") + object.GetName();
}

Screenful Look()
{
    static const std::set<std::string> scenery = {"<ridge>", "<glow>",      "<rays>",
                                                  "<close>", "<shade_top>", "<shade_bottom>"};
    Screenful seen;
    std::map<std::string, int> sameNames;
    const Object* last = nullptr;
    for (const SeenWord& word : ReadWords(false)) {
        if (scenery.contains(word.word)) continue;
        if (std::exchange(last, word.thing) != word.thing) {
            const std::string place = PlaceOf(*word.thing);
            seen.push_back({place + std::to_string(sameNames[place]++), {}});
        }
        seen.back().words.push_back(WithoutTimes(word.word));
    }
    return seen;
}

std::string Joined(const std::vector<std::string>& words)
{
    std::string line;
    for (const std::string& word : words) line += (line.empty() ? "" : " | ") + word;
    return line;
}

// "Sign-in: - <red_point>": with the nearest text before, as a row can hold much.
std::string Changes(const std::vector<std::string>& before, const std::vector<std::string>& after)
{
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
        if (i < before.size()) {
            if (!before[i].starts_with('<')) near = before[i];
            ++i, ++j;
        }
    }
    return list;
}

// A row that has only moved has not changed.
void DropCommon(Screenful& before, Screenful& after)
{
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
        if (old != before.end()) before.erase(old);
    }
    for (const Sighting& old : before) list += "; - " + Joined(old.words);
    return list;
}

// ---- who presses everything

// Those of the curious player, and what he would not find unchanged.
std::vector<std::string> Everywhere()
{
    std::vector<std::string> ways = {
        "",  // the lobby itself
        "btn_rolePack",
        "btn_settings > btn_rename",
        "btn_goMall > tab_offers",
        "btn_roles > grid_inBag/headPrefab (Copy) > btn_SetToTeam",
        "btn_talents > btn_talentBox > box_five/btn_buy",
        "btn_goSummon > controls_0/btn_buy0",
        "btn_goSummon > controls_0/obj_help0",
        "btn_goSummon > Image/Image",
    };
    ways.insert(ways.end(), std::begin(lobbyWays), std::end(lobbyWays));
    return ways;
}

constexpr char panelMark = '\1', contentMark = '\2';  // in the list until it is complete

// What a panel shows is told by its own ways only, and there once.
std::string OnlyOnce(const std::string& list)
{
    std::set<std::string> panels, told;
    std::string line, panel, shorter;
    for (std::istringstream lines(list); std::getline(lines, line);)
        if (const size_t mark = line.find(panelMark); mark != line.npos) panels.insert(line.substr(mark + 1));

    for (std::istringstream lines(list); std::getline(lines, line);) {
        if (const size_t mark = line.find(panelMark); mark != line.npos) {
            panel = line.substr(mark + 1);
            continue;
        }
        if (line.starts_with("    |") && !told.insert(panel + line).second) continue;
        for (size_t begin; (begin = line.find(contentMark)) != line.npos;) {
            const size_t end = line.find(contentMark, begin + 1), name = line.rfind(' ', begin) + 1;
            const bool b_own = panels.contains(line.substr(name, begin - name));
            line =
                line.substr(0, begin) + (b_own ? "" : line.substr(begin + 1, end - begin - 1)) + line.substr(end + 1);
        }
        shorter += line + '\n';
    }
    return shorter;
}

class ThoroughPlayer : public LobbyPlayer {
public:
    explicit ThoroughPlayer(const PlayedGame& game) : game(game) {}

    // A paragraph for each way: what the panel shows, and what each kind of button in it does.
    std::string PressEverything(const std::vector<std::string>& ways)
    {
        seen[Panel()] = lobby = Look();
        for (const std::string& way : ways)
            InCopy([&] {
                if (!Go(way)) throw Error("there is no way " + way);
                PressEachKind(way);
            });
        return OnlyOnce(TakeList());
    }

private:
    const PlayedGame& game;
    std::FILE* list = std::tmpfile();  // shared by all copies
    Screenful lobby;
    std::map<std::string, Screenful> seen;  // in each panel, when the player last looked at it
    Screenful onScreen;
    Belongings had;

    void Tell(int depth, const std::string& line) { std::fprintf(list, "%*s%s\n", 4 * depth, "", line.c_str()); }

    std::string TakeList()
    {
        std::string text(size_t(std::ftell(list)), ' ');
        std::rewind(list);
        text.resize(std::fread(text.data(), 1, text.size(), list));
        return text;
    }

    void InCopy(const std::function<void()>& work)
    {
        std::fflush(nullptr);
        const pid_t copy = fork();
        if (copy == 0) {
            const size_t troubles = game.troubles.size();
            Guarded("pressing", work);
            for (size_t i = troubles; i < game.troubles.size(); ++i) Tell(2, "ERROR " + game.troubles[i]);
            std::fflush(nullptr);
            _exit(0);
        }
        int status = -1;
        waitpid(copy, &status, 0);
        if (status != 0) Tell(2, "ERROR the game has crashed");
        std::fseek(list, 0, SEEK_END);
    }

    void PressEachKind(const std::string& way)
    {
        Tell(0, way.empty() ? "lobby" : way);
        Tell(1, panelMark + Panel());
        seen[Panel()] = onScreen = Look();
        for (const Sighting& each : onScreen) Tell(1, "| " + Joined(each.words));
        std::set<std::string> kinds;
        for (const Ref<Object>& button : Reachable())
            if (!IsWayOut(*button) && !HasOwnWay(way, *button) && kinds.insert(KindOf(*button)).second)
                InCopy([&] { PressAndReturn(way, button); });
    }

    // "slot_0" and "slot_1" are of one kind.
    static std::string KindOf(const Object& button)
    {
        std::string name = NameOf(button);
        std::erase_if(name, [](char sign) { return std::isdigit(sign); });
        return name;
    }

    // Also a tab beside the open one, and what the lobby shows over its panels.
    static bool HasOwnWay(const std::string& way, const Object& button)
    {
        const std::string name = "/" + NameOf(button);
        static const std::vector<std::string> ways = Everywhere();
        return std::ranges::any_of(ways, [&](const std::string& other) {
            const size_t last = other.rfind(" > ");
            const bool b_near = last == other.npos || (way + " > ").starts_with(other.substr(0, last + 3));
            return b_near && name.ends_with("/" + other.substr(last == other.npos ? 0 : last + 3));
        });
    }

    void PressAndReturn(const std::string& way, const Ref<Object>& button)
    {
        SeedRandom(1);
        const Belongings atFirst = had = WhatThePlayerHas();
        const std::string panel = Panel(), kind = KindOf(*button);
        Press(1, NameOf(*button), button);
        if (IsThere(button)) Press(1, "    again", button);
        for (size_t next = 1; next < 4; ++next) {
            LeaveFor(panel);
            std::vector<Ref<Object>> same = Reachable();
            std::erase_if(same, [&](const Ref<Object>& other) { return KindOf(*other) != kind; });
            if (Panel() != panel || same.size() <= next) break;
            Press(1, "    the next", same[next]);
        }
        if (had == atFirst) return;

        LeaveFor(panel);
        if (!ToTheLobby()) return Tell(2, "ERROR no way back to the lobby");
        Frames(150);
        TellChanges(2, "then in the lobby", lobby);
        if (Go(way)) TellChanges(2, "opened again", seen[panel]);
    }

    bool IsThere(const Ref<Object>& button) const { return button && IsSeen(*button) && WhatCovers(*button).empty(); }

    // A tooltip goes with a tap beside it.
    void LeaveFor(const std::string& panel)
    {
        constexpr Vec2 corner{-660, -370};
        for (int tries = 0; tries < 4 && Panel() != panel; ++tries) {
            const std::vector<Ref<Object>> buttons = Reachable();
            const auto out = std::ranges::find_if(buttons, [](const auto& button) { return IsWayOut(*button); });
            Tap(out == buttons.end() ? corner : PositionOf(**out));
            Frames(60);
        }
    }

    // And agrees to what is asked then.
    void Press(int depth, const std::string& name, const Ref<Object>& button)
    {
        Tap(PositionOf(*button));
        Frames(50);
        const Screenful soon = Look();
        Frames(200);
        const std::string panel = Panel();
        const bool b_new = !seen.contains(panel);
        const Screenful now = Look();
        std::string changes;
        if (b_new) {
            Screenful common = onScreen, opened = now;
            DropCommon(common, opened);
            changes = "; opens " + panel + contentMark + Changes({}, opened) + contentMark;
        } else {
            changes = Changes(seen[panel], now);
        }
        seen[panel] = onScreen = now;
        const Belongings has = WhatThePlayerHas();
        changes = Changes(std::exchange(had, has), has) + changes + Notices(soon);
        if (!changes.empty() || name == NameOf(*button))
            Tell(depth, name + ": " + (changes.empty() ? "nothing" : changes.substr(2)));

        for (const char* yes : {"buttonOK", "tooltip/btn_go"})
            if (const Ref<Object> button = Visible(yes); depth < 6 && IsThere(button))
                return Press(depth + 1, "OK", button);
    }

    // What came and went.
    std::string Notices(const Screenful& soon) const
    {
        std::set<std::string> lasting;
        for (const auto& [panel, screen] : seen)
            for (const Sighting& each : screen) lasting.insert(each.words.begin(), each.words.end());
        std::string notices;
        for (const Sighting& each : soon)
            for (const std::string& word : each.words)
                if (lasting.insert(word).second) notices += "; says " + word;
        return notices;
    }

    void TellChanges(int depth, const std::string& when, const Screenful& before)
    {
        const Belongings has = WhatThePlayerHas();
        const std::string changes = Changes(std::exchange(had, has), has) + Changes(before, Look());
        if (!changes.empty()) Tell(depth, when + ": " + changes.substr(2));
    }
};

// ---- whose account it is

struct Age {
    const char* title;
    std::string script;
    std::vector<std::string> ways;
};

// Everything can be raised, opened or claimed, and the second day begins.
std::string RipeAccount()
{
    std::string script = R"(
        play tools/tours/steps/grown.drive
        ask UpLoadCoins rc_coinArr=['1|9000000','20|90000','7|90000','5|200','50|400','36|400','55|20','56|2','57|2']
        play tools/tours/steps/hundred_draws.drive
        play tools/tours/steps/hundred_draws.drive
        play tools/tours/steps/hundred_draws.drive
        ask ChangeRoleLevels rc_newLevels=['0=9','1=15'] rc_newTupo=[]
        ask TalentLevelUp rc_newLevels=['26=3']
        ask TalentWash rc_washArr=['0|0=1=2']
        ask SaveScoreTalk rc_input=0|Good_by_the_road
        ask MoneyBuyDiamond rc_storeItemLine=0
        ask GetDailyPackage rc_dataDailyLine=0
    )";
    for (int victory = 14; victory < 50; ++victory)
        script += "ask SaveLevelXunHuan rc_saveLevel=1|40013 rc_waveOver=31\n";
    return script + R"(
        restart 1
        play tools/tours/steps/return.drive
        ask SaveTaskMain rc_taskID=['daily|1|2','daily|2|1','daily|3|1','daily|4|1','week|2|5']
        ask OverTaskMain rc_taskID=['daily|0','daily|1'] rc_dailyRewardID=[]
        play tools/tours/steps/return.drive
        wait 10
    )";
}

std::string PressAll(const Age& age)
{
    const AccountsInMemory accounts;
    PlayedGame game;
    game.Play(age.script);
    accounts.Begin();
    // At the game's lowest frame rate, which halves the work.
    Driver::aroundFrame = [b_due = true](const auto&) mutable {
        if (std::exchange(b_due, !b_due)) World::Frame(1 / 30.0);
    };
    const std::string list = ThoroughPlayer(game).PressEverything(age.ways);
    Driver::aroundFrame = {};
    return std::string(age.title) + "\n\n" + list + "\n";
}

}  // namespace

// With sanitizers the copies take minutes.
TEST_CASE("every button of the lobby does what docs/presses.txt says" * doctest::skip(__has_feature(address_sanitizer)))
{
    const std::string list =
        PressAll({"# In the second week", "play tools/tours/steps/grown.drive", Everywhere()}) +
        PressAll(
            {"# When all is ripe",
             RipeAccount(),
             {"btn_inTask > tab_daily", "btn_inTask > tab_week", "btn_page_qiandao0", "btn_idle", "btn_boxes",
              "btn_piggyBank", "btn_goFirstPayPack", "btn_roles > grid_inTeam/headPrefab (Copy)",
              "btn_roles > grid_inTeam/headPrefab (Copy) > ID0/slot", "btn_roles > grid_inTeam/headPrefab (Copy)[2]",
              "btn_roles > grid_inTeam/headPrefab (Copy)[3]", "btn_talents > grid_talent/face"}});

    const std::string kept = "docs/presses.txt", now = Device::ProgramFolder() + "/presses.txt";
    Files::Write(now, list);
    const int differences = std::system(("diff -U0 -F '^[^ ]' " + kept + " " + now).c_str());
    INFO("If players are meant to get this:  cp " << now << " " << kept);
    CHECK(differences == 0);
}
