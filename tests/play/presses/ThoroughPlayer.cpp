/*
 * Goes each way through the game, presses a button of each kind there and writes down what
 * changes. The work is done in forked copies of the process, which write to one shared temporary
 * file: their changes to the game end with them, their lines stay. The first process then collects
 * the text, sends one more copy along the ways to look at the panels after one another, and joins
 * both texts through PressList. A press is compared with had, the last known belongings, and seen,
 * the last look at each panel, and then renews both.
 */
#include "play/presses/ThoroughPlayer.h"

#include <sys/wait.h>

#include "account/player/SaveManager.h"
#include "account/snapshot.h"
#include "engine/ui/InputField.h"
#include "play/presses/PressList.h"

using namespace engine;

// Beside those of the curious player: what he would not find unchanged.
constexpr const char* changingWays[] = {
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
};

std::vector<std::string> AllWays()
{
    std::vector<std::string> ways(std::begin(changingWays), std::end(changingWays));
    ways.insert(ways.end(), std::begin(lobbyWays), std::end(lobbyWays));
    return ways;
}

static std::string WithoutSeparator(const std::string& changes) { return changes.empty() ? "" : changes.substr(2); }

// The file is opened before any fork, so all copies write through the same open file and its one
// position.
ThoroughPlayer::ThoroughPlayer(const PlayedGame& game, bool b_inTurn)
    : game(game), b_inTurn(b_inTurn), list(std::tmpfile())
{
}

ThoroughPlayer::~ThoroughPlayer() { std::fclose(list); }

std::string ThoroughPlayer::PressEverything(const std::vector<std::string>& ways)
{
    // Looked at before the copies split off, so each inherits it and coming back here is not told
    // as opening a new panel.
    seen[Panel()] = LookAtScreen();
    for (const std::string& way : ways)
        InCopy([&] {
            Tell(0, way.empty() ? "lobby" : way);
            if (!GoAndLook(way)) throw Error("there is no such way");
            Tell(1, PressList::panelMark + Panel());
            TellScreen();
            // Such a way has its panel told, but no button there is pressed.
            const bool b_likeTheFirst = way.ends_with(']') && std::ranges::count(lobbyWays, way) > 0;
            if (!b_likeTheFirst) PressEachKind(way);
            return 0;
        });
    // Must come before the second walk: TakeList empties the file, so the later call gets only the
    // lines of that walk.
    const std::string pressed = TakeList();
    InCopy([&] { return GoAllWays(ways), 0; });
    return PressList::WithoutRepeats(pressed) + PressList::AfterTheOthers(pressed, TakeList());
}

// ---- the list

int ThoroughPlayer::InCopy(const std::function<int()>& work)
{
    // An exit status has eight bits, so 255 is the highest. PressEachKind reads the status as the
    // next button to press, so there a failure also ends its loop, as long as it has no more than
    // 255 buttons.
    constexpr int failed = 255;
    // Text still in a buffer would be copied by the fork and written twice.
    std::fflush(nullptr);
    const pid_t copy = fork();
    if (copy == 0) {
        const size_t troubles = game.troubles.size();
        int result = failed;
        Guarded("pressing", [&] { result = work(); });
        // The copy inherits the troubles from before the fork, so only those after that count are
        // its own.
        for (size_t i = troubles; i < game.troubles.size(); ++i) Tell(2, "ERROR " + game.troubles[i]);
        std::fflush(nullptr);
        // Leaves without destructors, as ~PlayedGame would remove the player's folder while the
        // first process still uses it. _exit does not flush either, hence the line before.
        _exit(result);
    }
    int status = 0;
    waitpid(copy, &status, 0);
    // The copy has moved on in the file. TakeList takes the length of the text from this position.
    std::fseek(list, 0, SEEK_END);
    if (!WIFEXITED(status)) Tell(2, "ERROR the game has crashed");
    return WIFEXITED(status) ? WEXITSTATUS(status) : failed;
}

void ThoroughPlayer::Tell(int depth, const std::string& line)
{
    // Depth 2 gives eight spaces. PressList tells the lines apart by this indentation, so the two
    // must change together.
    if (!b_silent) std::fprintf(list, "%*s%s\n", 4 * depth, "", line.c_str());
}

void ThoroughPlayer::TellScreen()
{
    for (const Sighting& each : onScreen) Tell(1, "| " + each.Line());
}

void ThoroughPlayer::TellChanges(const std::string& when, const Screenful& before)
{
    const Belongings has = MyGame::Snapshot();
    // The exchange moves had on while comparing, so a change of belongings is told once, by
    // whoever compares first.
    const std::string changes = Changes(std::exchange(had, has), has) + Changes(before, LookAtScreen());
    if (!changes.empty()) Tell(2, when + ": " + WithoutSeparator(changes));
}

std::string ThoroughPlayer::TakeList()
{
    std::string text(size_t(std::ftell(list)), ' ');
    std::rewind(list);
    text.resize(std::fread(text.data(), 1, text.size(), list));
    // Reading has moved to the end. Without going back, the next line would be written there and
    // leave a gap of zero bytes before it.
    std::rewind(list);
    REQUIRE(ftruncate(fileno(list), 0) == 0);
    return text;
}

// ---- ways

bool ThoroughPlayer::GoAndLook(const std::string& way)
{
    // An empty way has no steps and leaves the player where he is. Each step renews the look at
    // the panel it reaches, which Return and VisitAgain compare with later.
    for (const auto step : std::views::split(way, std::string_view(" > "))) {
        if (!Go({step.begin(), step.end()})) return false;
        seen[Panel()] = LookAtScreen();
    }
    onScreen = LookAtScreen();
    return true;
}

// A tooltip goes with a tap beside it.
void ThoroughPlayer::StepOut()
{
    constexpr Vec2 corner{-660, -370};
    const std::vector<Button> out = Reachable(IsWayOut);
    if (out.empty()) {
        Tap(corner);
        return Frames(60);
    }
    // Name and area are taken before the tap, which may remove the button. TapOn then tries what a
    // second tap on the same spot would do.
    const std::string name = NameOf(*out[0]);
    const Vec4 area = BoxOf(*out[0]);
    Tap(PositionOf(*out[0]));
    Frames(60);
    TapOn(name, area);
}

void ThoroughPlayer::LeaveFor(const std::string& panel)
{
    // May give up after four steps, so callers check Panel() afterwards.
    for (int tries = 0; tries < 4 && Panel() != panel; ++tries) StepOut();
}

// To the lobby. Tells how the panels on the way have changed since the player was there.
void ThoroughPlayer::Return(bool b_tell)
{
    for (int tries = 0; tries < 20; ++tries) {
        const std::string from = Panel();
        if (!IsInLobby()) StepOut();
        const bool b_lobby = IsInLobby();
        if (b_lobby) Frames(150);
        // Tells a panel only if there is an earlier look to compare with and the step has led to
        // another one. The lobby is told even if the player was there already.
        if (b_tell && seen.contains(Panel()) && (b_lobby || Panel() != from))
            TellChanges("then in " + (b_lobby ? "the lobby" : Panel()), seen[Panel()]);
        if (b_lobby) return;
    }
    throw Error("there is no way back to the lobby");
}

// There and back, as what a panel leaves behind shows in those after it.
void ThoroughPlayer::GoAllWays(std::vector<std::string> ways)
{
    // Ways that change the game are left out, since what they do would last for all the visits
    // after them.
    std::erase_if(ways, [](const std::string& way) { return std::ranges::count(changingWays, way) > 0; });
    const DateTime now = UtcNow();
    for (int times = 0; times < 2; ++times) {
        for (const std::string& way : ways) {
            SetWallClock(now);  // else idle income would tell how many ways there are
            Tell(0, way);
            if (GoAndLook(way)) TellScreen();
            Return(false);
        }
        // Ways A, B, C are visited as A B C C B A, so each panel is seen both before and after
        // each of the others.
        std::ranges::reverse(ways);
    }
}

// ---- buttons

// "slot_0" and "slot_1" are of one kind.
static std::string KindOf(const Object& button)
{
    std::string name = LobbyPlayer::NameOf(button);
    std::erase_if(name, [](char sign) { return std::isdigit(sign); });
    return name;
}

// Also a tab beside the open one, and what the lobby shows over its panels.
static bool HasOwnWay(const std::string& way, const Object& button)
{
    static const std::vector<std::string> ways = AllWays();
    const std::string name = "/" + LobbyPlayer::NameOf(button);
    return std::ranges::any_of(ways, [&](const std::string& other) {
        // "btn_goMall > tab_offers" splits into "btn_goMall > " and "tab_offers". The button
        // tab_offers is then left out on any way that begins with btn_goMall. A way of one step
        // has an empty first part, so its button is left out everywhere. The "/" before the name
        // makes sure that only whole names match.
        const size_t separator = other.rfind(" > "), last = separator == other.npos ? 0 : separator + 3;
        return (way + " > ").starts_with(other.substr(0, last)) && name.ends_with("/" + other.substr(last));
    });
}

bool ThoroughPlayer::IsThere(const Button& button) const
{
    // The button may have gone since it was found, so this test comes before the ones that look at
    // it.
    return button && IsSeen(*button) && WhatCovers(*button).empty();
}

std::vector<ThoroughPlayer::Button> ThoroughPlayer::OfKind(const std::string& kind) const
{
    return Reachable([&](const Object& button) { return KindOf(button) == kind; });
}

// The word does for a name, a comment and a gift code.
void ThoroughPlayer::FillIn()
{
    for (Object* root : World::Roots())
        for (const Ref<InputField>& field : root->GetAllBelow<InputField>())
            if (IsThere(field->object)) Do("type", field->object->GetName() + " @giftwave");
}

void ThoroughPlayer::PressEachKind(const std::string& way)
{
    // Before the first look, so the typed words belong to the starting state and are not told as a
    // change.
    FillIn();
    const std::string panel = Panel();
    const Screenful first = seen[panel] = onScreen = LookAtScreen();
    const auto seenFirst = seen;
    std::vector<Button> buttons;
    std::set<std::string> kinds;
    // The insert stands last, so a button that is skipped does not use up its kind: if "slot_0"
    // has its own way, "slot_1" is still pressed.
    for (const Button& button : Reachable())
        if (!IsWayOut(*button) && !HasOwnWay(way, *button) && kinds.insert(KindOf(*button)).second)
            buttons.push_back(button);

    // The next one needs a new copy only when something has changed.
    for (size_t next = 0; next < buttons.size();)
        next = size_t(InCopy([&] {
            // One copy goes on as long as each button leaves everything as it was. With five
            // buttons of which the second changes something, the first copy returns 2, and a new
            // one starts there from the untouched game.
            for (bool b_same = true; b_same && next < buttons.size(); ++next) {
                // Puts the records back too, so each button is told against the first look and not
                // against what its neighbour has opened.
                seen = seenFirst;
                onScreen = first;
                b_same =
                    PressAndLeave(way, buttons[next]) && Panel() == panel && Changes(first, LookAtScreen()).empty();
            }
            return int(next);
        }));
    if (b_inTurn) InCopy([&] { return PressInTurn(way, kinds), 0; });
}

// Twice, and then others of its kind.
bool ThoroughPlayer::PressAndLeave(const std::string& way, const Button& button)
{
    // The same seed for each button, so a draw does not depend on how many were pressed before it.
    SeedRandom(1);
    const Belongings atFirst = had = MyGame::Snapshot();
    const std::string panel = Panel(), kind = KindOf(*button);
    size_t count = OfKind(kind).size(), place = 0;
    Press(1, NameOf(*button), button);
    if (IsThere(button)) Press(1, "    again", button);
    // A panel that looks different while nothing was gained or spent is taken for one that turns
    // pages.
    if (had == atFirst && b_changed) TurnToTheEnd(button, panel);
    for (int times = 0; times < 3; ++times) {
        LeaveFor(panel);
        const std::vector<Button> left = OfKind(kind);
        // If the pressed one has gone, the next has moved up to its place: of three rows with the
        // first gone, left[0] is the former second. If all three are still there, place becomes 1.
        if (left.size() == count) ++place;  // else the last one has gone
        if (Panel() != panel || left.size() <= place) break;
        count = left.size();
        Press(1, "    the next", left[place]);
    }
    // True lets the caller go on in the same copy. Later visits matter only when belongings have
    // changed.
    if (had == atFirst) return true;
    VisitAgain(way, panel, kind);
    return false;
}

// Of the pages that an arrow turns.
void ThoroughPlayer::TurnToTheEnd(const Button& button, const std::string& panel)
{
    const Screenful before = onScreen;
    for (int turns = 0; turns < 30 && IsThere(button) && Panel() == panel; ++turns) {
        const Screenful last = LookAtScreen();
        Tap(PositionOf(*button));
        Frames(30);
        // A tap that changes nothing means the last page. The pages between are not told, only the
        // difference from where the turning began.
        if (Changes(last, LookAtScreen()).empty()) break;
    }
    if (Panel() == panel) TellChanges("at the end", before);
    seen[panel] = onScreen = LookAtScreen();
}

// Who does the same in each visit may get it twice, or no longer.
void ThoroughPlayer::VisitAgain(const std::string& way, const std::string& panel, const std::string& kind)
{
    std::string gains;
    bool b_any = false;
    for (int visit = 0; visit < 3; ++visit) {
        Return(visit == 0);
        // Copied here, as GoAndLook renews the look at this panel.
        const Screenful before = seen[panel];
        if (!GoAndLook(way)) break;
        if (visit == 0) TellChanges("opened again", before);
        const std::vector<Button> buttons = OfKind(kind);
        if (buttons.empty()) break;
        const std::string gained = PressSilently(buttons[0]);
        b_any |= !gained.empty();
        gains += (visit == 0 ? "" : " | ") + (gained.empty() ? "nothing" : gained);
    }
    // Reads like "items Gold 20 -> 10 | nothing | nothing", one part for each visit, and is left
    // out if none brought anything.
    if (b_any) Tell(2, "in later visits: " + gains);
}

// What one button does may give back what another one has taken.
void ThoroughPlayer::PressInTurn(const std::string& way, const std::set<std::string>& kinds)
{
    SeedRandom(1);
    const std::string panel = Panel();
    had = MyGame::Snapshot();
    for (const char* round : {"each in turn: ", "and once more: "}) {
        // Only the sum of a round is told: if one button takes 10 Gold and another gives 10 back,
        // there is no line.
        const Belongings before = had;
        for (const std::string& kind : kinds) {
            LeaveFor(panel);
            // If stepping out does not lead back to the panel, the player goes through the lobby,
            // and the round ends if that fails too.
            if (Panel() != panel && (!ToTheLobby() || !GoAndLook(way))) break;
            if (const std::vector<Button> buttons = OfKind(kind); !buttons.empty()) PressSilently(buttons[0]);
        }
        if (before != had) Tell(1, round + WithoutSeparator(Changes(before, had)));
    }
}

// ---- one press

void ThoroughPlayer::Press(int depth, const std::string& name, const Button& button)
{
    // All of this is read before the tap, which may take the button away.
    const bool b_first = name == NameOf(*button);
    const std::string from = Panel(), pressed = NameOf(*button);
    const Vec4 area = BoxOf(*button);
    const bool b_wayOut = IsWayOut(*button);
    Tap(PositionOf(*button));
    Frames(50);
    // An early look for messages that are gone again by the second one, 200 frames later.
    const Screenful soon = LookAtScreen();
    Frames(200);
    if (b_wayOut) TapOn(pressed, area);
    const Screenful now = LookAtScreen();
    const Belongings has = MyGame::Snapshot();

    const std::string panel = Panel();
    const bool b_opened = !seen.contains(panel);
    // A panel opened for the first time is told whole, except for the rows that were on screen
    // before the press. A known one is told by its difference from the last look.
    std::string changes = Changes(b_opened ? Screenful() : seen[panel], b_opened ? WhatIsNew(onScreen, now) : now);
    b_changed = !b_opened && !changes.empty();
    if (b_opened)
        changes = "; opens " + panel + PressList::contentMark + changes + PressList::contentMark;
    else if (panel != from)
        changes = "; to " + (panel.empty() ? "the lobby" : panel) + changes;
    // Before Notices, which takes all words in seen as lasting. What is still on screen is
    // therefore not told as a passing message.
    seen[panel] = onScreen = now;
    changes = Changes(std::exchange(had, has), has) + changes + Notices(soon);
    // The first press has a line even if it does nothing; the repeated ones only when something
    // has changed.
    if (b_first || !changes.empty()) Tell(depth, name + ": " + (changes.empty() ? "nothing" : changes.substr(2)));

    // Follows a confirmation, one level deeper each time. From depth 1 this makes five further
    // presses at most, so a question that keeps coming back cannot hold the player for good.
    for (const char* yes : {"buttonOK", "tooltip/btn_go"})
        if (const Button next = Visible(yes); depth < 6 && IsThere(next)) return Press(depth + 1, "OK", next);
}

std::string ThoroughPlayer::PressSilently(const Button& button)
{
    const Belongings before = had;
    b_silent = true;
    Press(1, "", button);
    b_silent = false;
    // Press has renewed had, also through its confirmations, so this is the sum of them all.
    return WithoutSeparator(Changes(before, had));
}

// What came and went.
std::string ThoroughPlayer::Notices(const Screenful& soon) const
{
    std::set<std::string> lasting;
    for (const auto& [panel, screen] : seen)
        for (const Sighting& each : screen) lasting.insert(each.words.begin(), each.words.end());
    std::string notices;
    // The insert also makes a word that comes twice be told once.
    for (const Sighting& each : soon)
        for (const std::string& word : each.words)
            if (lasting.insert(word).second) notices += "; says " + word;
    return notices;
}

static bool HasPaid(const std::map<int, int>& had)
{
    const MyGame::SaveManager& player = *MyGame::SaveManager::me;
    // One item that has become less is enough, whatever was gained for it.
    return std::ranges::any_of(had, [&](const auto& item) { return player.Stock(item.first) < item.second; });
}

// Whoever goes on tapping there must not pay for what has come up. HastyTaps.h only gives him the time to notice.
void ThoroughPlayer::TapOn(const std::string& name, const Vec4& area)
{
    for (const Button& behind :
         Reachable([](const Object& each) { return each.Get<engine::Button>()->b_deliberate; })) {
        const std::string found = name + " lies where " + NameOf(*behind) + " takes a payment";
        // The insert stands last, so only a pair that really overlaps is marked as tried.
        if (!Overlap(area, BoxOf(*behind)) || !tappedOn.insert(found).second) continue;
        // In a copy, so a payment that goes through is told but not kept.
        InCopy([&] {
            const auto had = MyGame::SaveManager::me->dic_HaveItems;
            Frames(30);
            const Vec4 both = Shared(area, BoxOf(*behind));
            // The middle of the shared area, from its two corners: (10, 20) and (30, 60) give a
            // tap at (20, 40).
            Tap((Vec2(both) + Vec2(both[2], both[3])) / 2.f);
            Frames(60);
            if (HasPaid(had)) Tell(2, "ERROR " + found);
            return 0;
        });
    }
}
