/*
 * Plays an account into the lobby, presses buttons there in forked copies of the process and
 * writes down what changes in the player's belongings and on the screen. ThoroughPlayer keeps the
 * last known state in had, seen and onScreen; a press takes a new snapshot and look, and the
 * overloads of Changes turn the differences into text. The copies write to one temporary file,
 * which the parent reads back and shortens before the text of the three ages is compared with
 * docs/presses.txt. AccountsInMemory must exist before the game opens its accounts, and Begin must
 * come after the script and before the first fork.
 */
#include <sqlite3.h>
#include <sys/wait.h>

#include <regex>
#include <span>
#include <sstream>

#include "account/snapshot.h"
#include "data/Items.h"
#include "data/Roles.h"
#include "data/Talents.h"
#include "engine/drive/Reading.h"
#include "engine/ui/InputField.h"
#include "play/lobby_player.h"
#include "ui/LG.h"

using namespace engine;

namespace {

// Each press happens in a copy of the process, so none meets what another has changed. For that the accounts move into
// memory, and the settings are only read.
class AccountsInMemory {
public:
    // SQLite calls a registered extension for each connection opened from then on, so this has to
    // precede the game. The cast is what the interface asks for; SQLite calls it with the
    // parameters of Opened.
    AccountsInMemory() { sqlite3_auto_extension(reinterpret_cast<void (*)()>(Opened)); }
    // The registration holds for the whole process, so without this later tests would run Opened
    // too.
    ~AccountsInMemory() { sqlite3_cancel_auto_extension(reinterpret_cast<void (*)()>(Opened)); }

    static void Begin()
    {
        Files::Folders folders = Files::Where();
        folders.b_readOnly = true;
        Files::SetFolders(folders);

        // A database in WAL mode cannot be used from memory after deserializing, so the journal
        // mode changes before the content is taken.
        REQUIRE(sqlite3_exec(accounts, "PRAGMA journal_mode = DELETE", nullptr, nullptr, nullptr) == SQLITE_OK);
        sqlite3_int64 size = 0;
        unsigned char* content = sqlite3_serialize(accounts, "main", &size, 0);
        // The same connection goes on with the copy in memory, so the game notices no change, and
        // fork gives each process its own pages. FREEONCLOSE hands the buffer to SQLite;
        // RESIZEABLE lets it grow, as the capacity given is just the present size.
        REQUIRE(sqlite3_deserialize(accounts, "main", content, size, size,
                                    SQLITE_DESERIALIZE_FREEONCLOSE | SQLITE_DESERIALIZE_RESIZEABLE) == SQLITE_OK);
    }

private:
    // Static because SQLite hands the callback no pointer to an object of ours.
    static inline sqlite3* accounts = nullptr;

    static int Opened(sqlite3* connection, char**, const void*)
    {
        // Other databases of the process pass here too; the path tells which one holds the
        // accounts. If it is opened again, as after a restart, the newest connection counts.
        const std::string_view file = sqlite3_db_filename(connection, "main");
        if (file.find("/backend/") != file.npos) accounts = connection;
        return SQLITE_OK;
    }
};

std::string WithoutTimes(const std::string& text)
{
    // Running clocks would differ from one look to the next. "1:05:09" becomes "h:mm:ss", while
    // "05:09" has too few parts and stays.
    static const std::regex time(R"(\d+:\d\d:\d\d)");
    return std::regex_replace(text, time, "h:mm:ss");
}

// ---- what the player has

using Belongings = std::map<std::string, Json>;
using Entries = std::map<std::string, std::string>;  // "items Gold": "12000"

std::string NameOfEntry(const std::string& list, const Json& key)
{
    const MyGame::SaveManager& tables = *MyGame::SaveManager::me;
    // These lists have a role as their key, even where their name speaks of talents or weapons, so
    // the table of roles names their entries. A list that is in no table keeps the bare key.
    static const std::set<std::string> ofRoles = {"levels",       "breakthroughs", "role chips",
                                                  "worn talents", "weapons",       "first dates"};
    if (list == "items") return MyGame::LG::St(tables.dataItemM[key].name);
    if (ofRoles.contains(list)) return MyGame::LG::St(tables.dataTankM[key].name);
    if (list == "talents" || list == "talent chips") return MyGame::LG::St(tables.dataTalent[key].name);
    return key.dump();
}

// A map with numbers for keys comes as a list of pairs.
void AddTo(Entries& all, const std::string& name, const Json& value)
{
    // An empty array passes as a map as well and adds no entry, so its first element later counts
    // as new. [[1,50],[2,7]] in a list "x" without a table gives "x 1": "50" and "x 2": "7". Any
    // other array is one value as a whole. In nested maps the longer name matches no table, so
    // inner keys stay bare.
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

// Needs the same names in both snapshots, as `at` throws for one that is missing before. Each part
// starts with "; ", which callers cut off the front with substr(2): gold from 100 to 80 gives ";
// gold 100 -> 80". Values that differ only in a clock come out equal and are left out.
std::string Changes(const Belongings& before, const Belongings& after)
{
    Entries old, now;
    for (const auto& [name, value] : after) {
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

struct Sighting {
    // The path from the root and a running number, so that rows of one name can be told apart:
    // "list/row0", "list/row1".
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
        // Words of one object follow each other, so a new object starts a new sighting. Scenery is
        // skipped before this line and therefore does not split a row in two.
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
    // common[i][j] is the length of the longest common subsequence of before from i on and after
    // from j on. The extra row and column stay 0 for the ends, and filling runs backwards because
    // each cell needs those behind it.
    std::vector<std::vector<size_t>> common(before.size() + 1, std::vector<size_t>(after.size() + 1));
    for (size_t i = before.size(); i-- > 0;)
        for (size_t j = after.size(); j-- > 0;)
            common[i][j] =
                before[i] == after[j] ? common[i + 1][j + 1] + 1 : std::max(common[i + 1][j], common[i][j + 1]);

    std::string list, near;
    size_t i = 0, j = 0;
    // Each round gathers what differs up to the next common word, then steps over that word.
    // {"Gold", "100", "Buy"} and {"Gold", "90", "Buy"}: "Gold" is common and becomes `near`, "100"
    // goes to old and "90" to now, "Buy" ends the run, and the result is "; Gold: 100 -> 90".
    while (i < before.size() || j < after.size()) {
        std::vector<std::string> old, now;
        while (i < before.size() || j < after.size()) {
            if (i < before.size() && j < after.size() && before[i] == after[j]) break;
            // Drops the old word if that keeps at least as long a common rest, else takes the new
            // one. The checks of i and j come first, as the table has no cells beyond its extra
            // row and column.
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
        // The inner loop ends either with both lists used up or at a common word, so i within
        // bounds means that j is too. Words in angle brackets are no text and do not serve as
        // `near`.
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
    // Multisets, so that equal rows pair off one by one: with two rows "Sold" before and one
    // after, one goes from each side and one stays in `before`. They are also sorted, as
    // set_intersection requires.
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
    // Works on its own copies: first equal rows go, wherever they stand, and what is left is
    // paired by place. A pair is compared word by word and its old row erased, so the rows still
    // in `before` at the end have gone.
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

// Beside those of the curious player: what he would not find unchanged.
constexpr const char* moreWays[] = {
    "",  // the lobby itself
    "btn_rolePack",
    "btn_settings > btn_rename",
    "btn_goMall > tab_offers",
    "btn_roles > grid_inBag/headPrefab (Copy) > btn_SetToTeam",
    "btn_roles > grid_inTeam/headPrefab (Copy) > ID0 > talentBag/UI_TalentBookItem (Copy)",
    "btn_talents > btn_talentBox > box_five/btn_buy",
    "btn_talents > btn_talentBox > btn_setBaoDi > talentTarget/UI_TalentBookItem (Copy)",
    "btn_talents > btn_talentBox > btn_setBaoDi > talentTarget/UI_TalentBookItem (Copy) > btn_select > btn_setBaoDi",
    "btn_goSummon > controls_0/btn_buy0",
    "btn_goSummon > controls_0/obj_help0",
    "btn_goSummon > Image/Image",
};

bool IsOneOf(std::span<const char* const> ways, std::string_view way) { return std::ranges::count(ways, way) > 0; }

std::vector<std::string> Everywhere()
{
    // The order matters for the list: where two ways show the same line of a panel, OnlyOnce keeps
    // it at the first.
    std::vector<std::string> ways(std::begin(moreWays), std::end(moreWays));
    ways.insert(ways.end(), std::begin(lobbyWays), std::end(lobbyWays));
    return ways;
}

// panelMark stands before the name of the panel a way leads to; a pair of contentMark encloses
// what a newly opened panel shows. OnlyOnce takes both out.
constexpr char panelMark = '\1', contentMark = '\2';  // in the list until it is complete

// What a panel shows is told by its own ways only, and there once.
std::string OnlyOnce(const std::string& list)
{
    // Two passes, as a press can open a panel whose own way comes later in the list; all panels
    // with a way must be known before contents are cut.
    std::set<std::string> panels, told;
    std::string line, panel, shorter;
    for (std::istringstream lines(list); std::getline(lines, line);)
        if (const size_t mark = line.find(panelMark); mark != line.npos) panels.insert(line.substr(mark + 1));

    for (std::istringstream lines(list); std::getline(lines, line);) {
        if (const size_t mark = line.find(panelMark); mark != line.npos) {
            panel = line.substr(mark + 1);
            continue;
        }
        // The panel is part of the key, so the same row in another panel is still told. Equal rows
        // within one panel also shrink to one.
        if (line.starts_with("    |") && !told.insert(panel + line).second) continue;
        for (size_t begin; (begin = line.find(contentMark)) != line.npos;) {
            // The panel's name is the word between the last space and the first mark, so it must
            // have no space in it. With `bag` among the panels, "opens bag", mark, "; + 5", mark
            // becomes "opens bag"; without it, "opens bag; + 5". Both marks go each time, which
            // ends the loop.
            const size_t end = line.find(contentMark, begin + 1), name = line.rfind(' ', begin) + 1;
            const bool b_own = panels.contains(line.substr(name, begin - name));
            line =
                line.substr(0, begin) + (b_own ? "" : line.substr(begin + 1, end - begin - 1)) + line.substr(end + 1);
        }
        shorter += line + '\n';
    }
    return shorter;
}

// The lines about what panels show, by way.
std::map<std::string, std::set<std::string>> Shown(const std::string& list)
{
    std::map<std::string, std::set<std::string>> shown;
    std::string line, way;
    for (std::istringstream lines(list); std::getline(lines, line);) {
        // A line without indent is the title of a way and holds for the rows below it. As these go
        // into a set, their order is lost, and both visits of the tour fall together.
        if (!line.starts_with(' ')) way = line;
        if (line.starts_with("    |")) shown[way].insert(line.substr(4));
    }
    return shown;
}

std::string AfterTheOthers(const std::map<std::string, std::set<std::string>>& fresh,
                           const std::map<std::string, std::set<std::string>>& later)
{
    std::string list;
    for (const auto& [way, lines] : later) {
        std::string changes;
        // A way that one of the lists lacks has nothing to be compared with. "+" marks a row seen
        // only on the tour, "-" one seen only by the player who went there directly.
        if (!fresh.contains(way)) continue;
        for (const std::string& line : lines)
            if (!fresh.at(way).contains(line)) changes += "\n    + " + line;
        for (const std::string& line : fresh.at(way))
            if (!lines.contains(line)) changes += "\n    - " + line;
        if (!changes.empty()) list += way + ", after the others" + changes + "\n";
    }
    return list;
}

class ThoroughPlayer : public LobbyPlayer {
public:
    // The game is kept by reference and must outlive the player; InCopy reads its troubles.
    ThoroughPlayer(const PlayedGame& game, bool b_inTurn) : game(game), b_inTurn(b_inTurn) {}

    // A paragraph for each way: what the panel shows, and what each kind of button in it does. Then how it differs for
    // who goes all ways in one session.
    std::string PressEverything(const std::vector<std::string>& ways)
    {
        // The copies inherit this look at the lobby, so that a return to it can be compared with
        // how it was.
        seen[Panel()] = Look();
        for (const std::string& way : ways)
            InCopy([&] {
                if (!GoAndLook(way)) throw Error("there is no way " + way);
                Tell(0, way.empty() ? "lobby" : way);
                Tell(1, panelMark + Panel());
                for (const Sighting& each : onScreen) Tell(1, "| " + Joined(each.words));
                // The second of a list does the same as the first.
                if (!way.ends_with(']') || !IsOneOf(lobbyWays, way)) PressEachKind(way);
                return 0;
            });
        // Takes the text out and empties the file, so that the tour below starts a list of its
        // own.
        const std::string list = TakeList();
        InCopy([&] {
            const DateTime now = UtcNow();  // so that idle income does not grow
            std::vector<std::string> tour = ways;
            std::erase_if(tour, [](const std::string& way) { return IsOneOf(moreWays, way); });
            // There and back: on the second round the order is reversed, so each way is also seen
            // after those that came behind it the first time.
            for (int times = 0; times < 2; ++times) {
                for (const std::string& way : tour) {
                    SetWallClock(now);
                    LookInPassing(way);
                }
                std::ranges::reverse(tour);
            }
            return 0;
        });
        return OnlyOnce(list) + AfterTheOthers(Shown(list), Shown(TakeList()));
    }

private:
    const PlayedGame& game;
    const bool b_inTurn;
    // Forked processes share the open file and its position, but each has its own buffer; InCopy
    // therefore flushes on both sides.
    std::FILE* list = std::tmpfile();  // shared by all copies
    bool b_silent = false;
    bool b_changed = false;                 // what the panel shows, by the last press
    std::map<std::string, Screenful> seen;  // in each panel, when the player last looked at it
    Screenful onScreen;
    Belongings had;

    void Tell(int depth, const std::string& line)
    {
        // The width 4 * depth pads an empty string. Depth 0 is a title and depth 1 begins with
        // four spaces, which OnlyOnce and Shown rely on to know the rows.
        if (!b_silent) std::fprintf(list, "%*s%s\n", 4 * depth, "", line.c_str());
    }

    std::string TakeList()
    {
        // The position is the length, because InCopy leaves it at the end of the file. It goes
        // back to 0 before the file is cut, else the next line would land behind a gap of zero
        // bytes.
        std::string text(size_t(std::ftell(list)), ' ');
        std::rewind(list);
        text.resize(std::fread(text.data(), 1, text.size(), list));
        std::rewind(list);
        REQUIRE(ftruncate(fileno(list), 0) == 0);
        return text;
    }

    // Gives back what the work does, 0 to 255.
    int InCopy(const std::function<int()>& work)
    {
        // Text still in a buffer would be inherited by the copy and written twice.
        std::fflush(nullptr);
        const pid_t copy = fork();
        if (copy == 0) {
            const size_t troubles = game.troubles.size();
            // Stays 255 if the work does not come to its end. Troubles from before the fork are
            // not told again, as the loop starts at their former number.
            int result = 255;
            Guarded("pressing", [&] { result = work(); });
            for (size_t i = troubles; i < game.troubles.size(); ++i) Tell(2, "ERROR " + game.troubles[i]);
            std::fflush(nullptr);
            // Leaves without destructors and exit handlers, which belong to the parent. It does
            // not flush either, hence the line before. An exit status has eight bits, so larger
            // results do not come through.
            _exit(result);
        }
        int status = 0;
        waitpid(copy, &status, 0);
        // The copy has written behind the parent's back, so the parent moves to the new end before
        // it writes anything itself. A process ended by a signal has no exit status and counts as
        // 255.
        std::fseek(list, 0, SEEK_END);
        if (!WIFEXITED(status)) Tell(2, "ERROR the game has crashed");
        return WIFEXITED(status) ? WEXITSTATUS(status) : 255;
    }

    // A code, a name or a comment.
    void FillIn()
    {
        for (Object* root : World::Roots())
            for (const Ref<InputField>& field : root->GetAllBelow<InputField>())
                if (IsThere(field->object)) Do("type", field->object->GetName() + " @giftwave");
    }

    void PressEachKind(const std::string& way)
    {
        // Before the first look, so that the typed text belongs to the panel's initial state and
        // is not told as the effect of a press.
        FillIn();
        const std::string panel = Panel();
        const Screenful first = seen[panel] = onScreen = Look();
        const auto seenFirst = seen;
        std::vector<Ref<Object>> buttons;
        std::set<std::string> kinds;
        // The insert comes last on purpose: a kind is taken only by a button that passes the other
        // checks, and only its first one is pressed.
        for (const Ref<Object>& button : Reachable())
            if (!IsWayOut(*button) && !HasOwnWay(way, *button) && kinds.insert(KindOf(*button)).second)
                buttons.push_back(button);

        // A new copy only after a press that left something changed.
        for (size_t next = 0; next < buttons.size();)
            next = size_t(InCopy([&] {
                // The step to the next button happens even after a press that changed something.
                // With three buttons of which the second changes something, 0 and 1 are pressed
                // here, 2 is given back, and a fresh copy starts with 2.
                for (bool b_same = true; b_same && next < buttons.size(); ++next) {
                    seen = seenFirst;
                    onScreen = first;
                    // Belongings, panel and picture must all be as at first, else the next button
                    // would be pressed in another situation than the first one was.
                    b_same = PressAndReturn(way, buttons[next]) && Panel() == panel && Changes(first, Look()).empty();
                }
                // The parent does not see this copy's `next`, so it travels as the exit status. A
                // crash gives 255, which is past the last button and ends the loop; indexes must
                // stay below that.
                return int(next);
            }));
        if (b_inTurn) InCopy([&] { return PressInTurn(way, kinds), 0; });
    }

    // What one button does may give back what another one has taken.
    void PressInTurn(const std::string& way, const std::set<std::string>& kinds)
    {
        const std::string panel = Panel();
        SeedRandom(1);
        had = MyGame::Snapshot();
        // In the second round the kinds meet what the first one has left behind. They come in the
        // order of the set, by name, not as they stand on the screen.
        for (const char* round : {"each in turn: ", "and once more: "}) {
            const Belongings before = had;
            b_silent = true;
            for (const std::string& kind : kinds) {
                // The press before may have opened something else. If stepping out does not lead
                // back, the player walks the way anew from the lobby; if that fails too, the round
                // ends, and its gains up to then are told.
                LeaveFor(panel);
                if (Panel() != panel && (!ToTheLobby() || !GoAndLook(way))) break;
                const std::vector<Ref<Object>> buttons = OfKind(kind);
                if (!buttons.empty()) Press(1, "", buttons[0]);
            }
            b_silent = false;
            if (const std::string gains = Changes(before, had); !gains.empty()) Tell(1, round + gains.substr(2));
        }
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
        // The slash on both sides makes whole names match, not just their ends. A way of one step
        // starts in the lobby and counts everywhere; a longer one counts if its beginning lies on
        // this way. On "btn_goMall > tab_specials" the button tab_offers is left out, as
        // "btn_goMall > tab_offers" shares "btn_goMall > ".
        const std::string name = "/" + NameOf(button);
        static const std::vector<std::string> ways = Everywhere();
        return std::ranges::any_of(ways, [&](const std::string& other) {
            const size_t last = other.rfind(" > ");
            const bool b_near = last == other.npos || (way + " > ").starts_with(other.substr(0, last + 3));
            return b_near && name.ends_with("/" + other.substr(last == other.npos ? 0 : last + 3));
        });
    }

    bool GoAndLook(const std::string& way)
    {
        // An empty way has no steps, so the player stays in the lobby and just looks. Panels
        // passed on the way are remembered too, so that changes in them show on the way back.
        for (const auto step : std::views::split(way, std::string_view(" > "))) {
            if (!Go({step.begin(), step.end()})) return false;
            seen[Panel()] = Look();
        }
        onScreen = Look();
        return true;
    }

    void LookInPassing(const std::string& way)
    {
        Tell(0, way);
        if (GoAndLook(way))
            for (const Sighting& each : onScreen) Tell(1, "| " + Joined(each.words));
        TellOnTheWayBack(false);
    }

    // Whether the player has the same as before.
    bool PressAndReturn(const std::string& way, const Ref<Object>& button)
    {
        // The same seed before each button, so that chance gives the same result in each run and
        // whatever was pressed before.
        SeedRandom(1);
        const Belongings atFirst = had = MyGame::Snapshot();
        const std::string panel = Panel(), kind = KindOf(*button);
        size_t count = OfKind(kind).size(), place = 0;
        Press(1, NameOf(*button), button);
        if (IsThere(button)) Press(1, "    again", button);
        // If the press altered the picture but not the belongings, it may be turning pages, so
        // these are followed to the last one.
        if (had == atFirst && b_changed) TurnToTheEnd(button, panel);
        for (int times = 0; times < 3; ++times) {
            LeaveFor(panel);
            const std::vector<Ref<Object>> left = OfKind(kind);
            if (Panel() != panel) break;
            // As many as before means that the pressed one is still there, so the next is one
            // further on. Of three rows whose first has gone, two are left, and place 0 already
            // holds the former second.
            if (left.size() == count) ++place;  // else the last one has gone
            if (left.size() <= place) break;
            count = left.size();
            Press(1, "    the next", left[place]);
        }
        if (had == atFirst) return true;
        VisitAgain(way, panel, kind);
        return false;
    }

    // Of the pages that an arrow turns.
    void TurnToTheEnd(const Ref<Object>& button, const std::string& panel)
    {
        const Screenful before = onScreen;
        // Ends at the first tap that alters nothing; the limit of 30 stops buttons that go round
        // in a circle.
        for (int turns = 0; turns < 30 && IsThere(button) && Panel() == panel; ++turns) {
            const Screenful last = Look();
            Tap(PositionOf(*button));
            Frames(30);
            if (Changes(last, Look()).empty()) break;
        }
        if (Panel() == panel) TellChanges(2, "at the end", before);
        seen[panel] = onScreen = Look();
    }

    std::vector<Ref<Object>> OfKind(const std::string& kind) const
    {
        return Reachable([&](const Object& button) { return KindOf(button) == kind; });
    }

    // Who does the same in each visit may get it twice, or no longer.
    void VisitAgain(const std::string& way, const std::string& panel, const std::string& kind)
    {
        std::string gains;
        bool b_any = false;
        for (int visit = 0; visit < 3; ++visit) {
            TellOnTheWayBack(visit == 0);
            // Copied here, because GoAndLook overwrites what is remembered of this panel.
            const Screenful before = seen[panel];
            if (!GoAndLook(way)) break;
            if (visit == 0) TellChanges(2, "opened again", before);
            const std::vector<Ref<Object>> buttons = OfKind(kind);
            if (buttons.empty()) break;
            const Belongings has = had;
            b_silent = true;
            Press(1, "", buttons[0]);
            b_silent = false;
            const std::string gained = Changes(has, had);
            b_any |= !gained.empty();
            // Builds " | a | nothing"; cutting two signs below leaves the space after the colon.
            // If no visit took place, b_any is false and the empty text is not cut.
            gains += " | " + (gained.empty() ? "nothing" : gained.substr(2));
        }
        if (b_any) Tell(2, "in later visits:" + gains.substr(2));
    }

    void TellOnTheWayBack(bool b_tell)
    {
        // One step out per round. A panel is compared when it is another than before the step, so
        // closing a mere tooltip tells nothing, and the lobby is compared even if the player was
        // already there. Panels not looked at before have nothing to be compared with.
        for (int tries = 0; tries < 20; ++tries) {
            const std::string from = Panel();
            if (!IsInLobby()) StepOut();
            const bool b_lobby = IsInLobby();
            if (b_lobby) Frames(150);
            if (b_tell && seen.contains(Panel()) && (b_lobby || Panel() != from))
                TellChanges(2, "then in " + (b_lobby ? "the lobby" : Panel()), seen[Panel()]);
            if (b_lobby) return;
        }
        throw Error("there is no way back to the lobby");
    }

    bool IsThere(const Ref<Object>& button) const { return button && IsSeen(*button) && WhatCovers(*button).empty(); }

    void LeaveFor(const std::string& panel)
    {
        // May give up after four steps, so callers check Panel() themselves.
        for (int tries = 0; tries < 4 && Panel() != panel; ++tries) StepOut();
    }

    // A tooltip goes with a tap beside it.
    void StepOut()
    {
        constexpr Vec2 corner{-660, -370};
        const std::vector<Ref<Object>> out = Reachable(IsWayOut);
        Tap(out.empty() ? corner : PositionOf(*out[0]));
        Frames(60);
    }

    // And agrees to what is asked then.
    void Press(int depth, const std::string& name, const Ref<Object>& button)
    {
        Tap(PositionOf(*button));
        Frames(50);
        // Two looks: the early one catches messages that are gone by the later one, which counts
        // as the lasting picture.
        const Screenful soon = Look();
        Frames(200);
        const std::string panel = Panel();
        // Asked before seen[panel] is touched, since the access would create an entry.
        const bool b_new = !seen.contains(panel);
        const Screenful now = Look();
        std::string changes;
        if (b_new) {
            // What was on the screen before the press is no part of the new panel. The words go
            // between marks, so that OnlyOnce can drop them if the panel has a way of its own.
            Screenful common = onScreen, opened = now;
            DropCommon(common, opened);
            changes = "; opens " + panel + contentMark + Changes({}, opened) + contentMark;
        } else {
            changes = Changes(seen[panel], now);
        }
        b_changed = !b_new && !changes.empty();
        // Must come before Notices, which takes words in `seen` as lasting; otherwise what has
        // just come up to stay would be told as a passing message.
        seen[panel] = onScreen = now;
        const Belongings has = MyGame::Snapshot();
        changes = Changes(std::exchange(had, has), has) + changes + Notices(soon);
        // A first press is told even without effect, as its name is the button's own. "again",
        // "the next" and "OK" appear only when something happens.
        if (!changes.empty() || name == NameOf(*button))
            Tell(depth, name + ": " + (changes.empty() ? "nothing" : changes.substr(2)));

        // Each answer is a press of its own, one level deeper, and looks for further questions
        // itself. The depth limit ends a chain of questions that does not stop.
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
        // The insert both tests a word and remembers it, so a message that stands in two places is
        // told once.
        for (const Sighting& each : soon)
            for (const std::string& word : each.words)
                if (lasting.insert(word).second) notices += "; says " + word;
        return notices;
    }

    void TellChanges(int depth, const std::string& when, const Screenful& before)
    {
        const Belongings has = MyGame::Snapshot();
        // `had` moves on with the telling, so the next comparison does not report the same gain
        // again.
        const std::string changes = Changes(std::exchange(had, has), has) + Changes(before, Look());
        if (!changes.empty()) Tell(depth, when + ": " + changes.substr(2));
    }
};

// ---- whose account it is

struct Age {
    const char* title;
    std::string script;
    std::vector<std::string> ways;
    bool b_inTurn = false;  // also press one kind after the other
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
        play tools/tours/steps/hundred_draws.drive
        play tools/tours/steps/hundred_draws.drive
        play tools/tours/steps/hundred_draws.drive
        play tools/tours/steps/hundred_draws.drive
        play tools/tours/steps/hundred_draws.drive
        ask ChangeRoleLevels rc_newLevels=['0=9','16=15'] rc_newTupo=[]
        ask TalentLevelUp rc_newLevels=['26=3']
        ask TalentWash rc_washArr=['0|0=1=2']
        ask SaveScoreTalk rc_input=0|Good_by_the_road
        ask MoneyBuyDiamond rc_storeItemLine=0
        ask GetDailyPackage rc_dataDailyLine=0
    )";
    // Runs from 14 up to 49, which makes 36 equal requests; the number itself does not enter the
    // script.
    for (int victory = 14; victory < 50; ++victory)
        script += "ask SaveLevelXunHuan rc_saveLevel=1|40013 rc_waveOver=31\n";
    return script + R"(
        restart 3
        play tools/tours/steps/return.drive
        ask SaveTaskMain rc_taskID=['daily|1|2','daily|2|1','daily|3|1','daily|4|1','week|2|5']
        ask OverTaskMain rc_taskID=['daily|0','daily|1'] rc_dailyRewardID=[]
        play tools/tours/steps/return.drive
        wait 10
    )";
}

// What is sent when panels close.
std::string ClaimAndSwap()
{
    return R"(
        press btn_inTask
        wait 1
        press listRewardChilds/chest_0
        wait 2
        press buttonOK
        wait 1
        press ui_TaskChildCach (Copy)/btn_complet
        wait 1
        press ui_TaskChildCach (Copy)/btn_complet
        wait 1
        press ui_TaskChildCach (Copy)/btn_complet
        wait 1
        press listRewardChilds/chest_1
        wait 2
        press buttonOK
        wait 1
        press tasks/btn_close
        wait 1
        press btn_roles
        wait 1
        press grid_inBag/headPrefab (Copy)
        wait 1
        press btn_SetToTeam
        wait 1
        press grid_inTeam/headPrefab (Copy)[6]
        wait 1
        press roleBag/btn_retrun
        wait 1
        play tools/tours/steps/return.drive
        wait 10
    )";
}

std::string PressAll(const Age& age)
{
    // Before the game, so that Opened meets the connection to the accounts; and destroyed after
    // it.
    const AccountsInMemory accounts;
    PlayedGame game;
    game.Play(age.script);
    // From here on the accounts live in memory, so it follows the script, whose results they must
    // contain, and precedes the copies.
    accounts.Begin();
    // At the game's lowest frame rate, which halves the work.
    Driver::aroundFrame = [b_due = true](const auto&) mutable {
        // `b_due` flips with each call, so a frame of 1/30 s runs in the first, third and fifth
        // call and none in those between.
        if (std::exchange(b_due, !b_due)) World::Frame(1 / 30.0);
    };
    const std::string list = ThoroughPlayer(game, age.b_inTurn).PressEverything(age.ways);
    // The hook is static; without this the script of the next age would play at the halved rate as
    // well.
    Driver::aroundFrame = {};
    return std::string(age.title) + "\n\n" + list + "\n";
}

}  // namespace

// With sanitizers the copies take minutes.
TEST_CASE("every button of the lobby does what docs/presses.txt says" * doctest::skip(__has_feature(address_sanitizer)))
{
    const std::string ripe = RipeAccount(), card = "btn_roles > grid_inTeam/headPrefab (Copy)";
    const Age ages[] = {
        {"# In the second week", "play tools/tours/steps/grown.drive", Everywhere()},
        {"# When all is ripe",
         ripe,
         {"", "btn_inTask > tab_daily", "btn_inTask > tab_week", "btn_page_qiandao0", "btn_idle", "btn_boxes",
          "btn_piggyBank", "btn_goFirstPayPack", card, card + " > ID0/slot", card + " > btn_comments", card + "[5]",
          card + "[5] > btn_comments", "btn_talents > grid_talent/face", "btn_book > handBook/btn_talent"},
         true},
        {"# After a new start", ripe + ClaimAndSwap(), {"", "btn_inTask > tab_daily", "btn_roles"}},
    };
    std::string list;
    for (const Age& age : ages) list += PressAll(age);

    const std::string kept = "docs/presses.txt", now = Device::ProgramFolder() + "/presses.txt";
    Files::Write(now, list);
    // -U0 leaves out unchanged lines, and -F adds the last line without indent to each difference,
    // which is the title of the way it belongs to. The result is 0 only if the texts are equal.
    // The kept path is relative, so the test must run where docs/ is found.
    const int differences = std::system(("diff -U0 -F '^[^ ]' " + kept + " " + now).c_str());
    INFO("If players are meant to get this:  cp " << now << " " << kept);
    CHECK(differences == 0);
}
