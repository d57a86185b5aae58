#include <regex>

#include "account/snapshot.h"
#include "engine/audio/AudioSource.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/Walk.h"
#include "play/lobby_player.h"
#include "ui/UIManager.h"

using namespace engine;

namespace {

using Sight = std::multiset<std::string>;

struct CuriousPlayer : LobbyPlayer {
    // As an impatient finger does for three seconds, on everything in the lobby. No way in lies where its panel has a
    // button that pays.
    void HammerEverything()
    {
        for (size_t button = 0; button < Reachable().size(); ++button) {
            const Object& hammered = *Reachable()[button];
            const Vec2 place = PositionOf(hammered);
            const auto had = MyGame::SaveManager::me->dic_HaveItems;
            const std::string name = NameOf(hammered);
            CAPTURE(name);
            for (int taps = 0; taps < 12; ++taps) {
                Tap(place);
                Frames(11);
            }
            for (const auto& [item, count] : had) CHECK(MyGame::SaveManager::me->Stock(item) >= count);
            REQUIRE(ToTheLobby());
        }
    }

    // What there is at the end of the way, from the lobby and back.
    Sight Look(std::string_view way)
    {
        Go(way);
        const Sight seen = See();
        CHECK(ToTheLobby());
        const AudioSource& music = *World::Find("musci_lobby")->Get<AudioSource>();
        CHECK((music.IsPlaying() && !music.b_mute));
        return seen;
    }

    // A line for each text and picture on the screen, and for each button that answers.
    Sight See() const
    {
        static const std::regex countdown(R"(\d+:\d\d:\d\d|\d+d \d+h)");
        struct : Visitor {
            Sight lines;
            bool WantsFaint() const override { return false; }
            void OnGraphic(Graphic& graphic, const Around& around) override
            {
                if (graphic.colour.a * around.alpha <= 0 || !IsOnScreen(*graphic.object)) return;
                if (LastsForASession(*graphic.object)) return;
                std::string line = NameOf(*graphic.object) + ":";
                if (IsA<Label>(graphic))
                    line += " " + std::regex_replace(static_cast<const Label&>(graphic).text, countdown, "h:mm:ss");
                if (IsA<Image>(graphic)) {
                    const Image& image = static_cast<const Image&>(graphic);
                    if (image.sprite) line += " " + image.sprite->assetName;
                    line += " " + std::to_string(int(100 * image.amount)) + "%";
                }
                for (const float part : {graphic.colour.r, graphic.colour.g, graphic.colour.b})
                    line += " " + std::to_string(int(255 * part));
                lines.insert(line + (graphic.look == UiLook::normal ? "" : " grey"));
            }
        } seen;
        for (const Canvas* canvas : AllCanvases()) Walk(*canvas, seen);
        for (const Ref<Object>& button : Reachable())
            if (!LastsForASession(*button)) seen.lines.insert("answers: " + NameOf(*button));
        return seen.lines;
    }

    // Presses something in the panel, and agrees to what is asked then. Tells what, if it changed what the player has
    // and the panel is still there.
    std::string Change()
    {
        const std::string panel = Panel();
        std::map<std::string, Ref<Object>> buttons;  // one of each kind: a list has many of the same
        for (const Ref<Object>& button : Reachable())
            if (!IsWayOut(*button) && idle[panel + NameOf(*button)] < 3) buttons[NameOf(*button)] = button;
        if (buttons.empty()) return {};

        const auto had = MyGame::Snapshot();
        const auto& [name, button] = *std::next(buttons.begin(), RandomInt(0, int(buttons.size())));
        Tap(PositionOf(*button));
        Frames(45);
        for (int questions = 0; questions < 10 && (Visible("buttonOK") || Panel() == "waitBuyPannle"); ++questions) {
            if (const Ref<Object> ok = Visible("buttonOK")) Tap(PositionOf(*ok));
            Frames(60);
        }
        if (Panel() != panel || had == MyGame::Snapshot()) {
            ++idle[panel + name];
            return {};
        }
        Frames(300);  // the notices go
        return name;
    }

private:
    std::map<std::string, int> idle;  // how often a button has changed nothing

    static bool LastsForASession(const Object& object)
    {
        static const std::set<std::string> lasting = {
            "layer",                        // the stage that the player has chosen
            "btn_idle",                     // asks for its red point every three minutes
            "btn_rolePack",                 // counts the minutes
            "btn_book",                     // counts what can be awakened when the book closes
            "im_lordHead",  "talentHeads",  // in a comment: its author as he was when the comments came
        };
        return lasting.contains(object.GetName()) || (object.Parent() && LastsForASession(*object.Parent()));
    }
};

}  // namespace

TEST_CASE("whatever is pressed in the lobby, there is a way back, and a new start finds what the player had")
{
    PlayedGame game;
    CHECK(game.driver->Play(*Files::Read("tools/tours/steps/grown.drive"), "tools/tours/steps/grown.drive"));
    CuriousPlayer player;
    for (int visit = 0; visit < 3; ++visit) {
        SeedRandom(uint64_t(visit));  // or each new start would bring the same presses
        for (int press = 0; press < 100; ++press) player.PressAnything();
        REQUIRE(player.ToTheLobby());
        MyGame::UIManager::CallTipInUpBillborad("news");  // nothing that was left open keeps it away
        game.Play("until tx_upContent 5\nwait 3");
        const auto before = MyGame::Snapshot();
        game.Play(visit == 1 ? "kill" : "restart");
        game.Play("until btn_bigAnonymous\npress btn_bigAnonymous\nuntil btn_goBattle\ngone UI_Loading");
        for (const auto& [what, after] : MyGame::Snapshot()) {
            INFO(what);
            CHECK(before.at(what).dump() == after.dump());
        }
    }
    CHECK(game.troubles == std::vector<std::string>{});
}

TEST_CASE("quick taps in the lobby pay for nothing that comes up below the finger")
{
    PlayedGame game;
    CHECK(game.driver->Play(*Files::Read("tools/tours/steps/grown.drive"), "tools/tours/steps/grown.drive"));
    CuriousPlayer().HammerEverything();
}

static std::string Differences(const Sight& before, const Sight& after)
{
    std::vector<std::string> changed;
    std::ranges::set_symmetric_difference(before, after, std::back_inserter(changed));
    std::string list;
    for (const std::string& line : changed) list += (after.contains(line) ? "\n  after:  " : "\n  before: ") + line;
    return list;
}

TEST_CASE("a panel follows what changes, and shows the same after much play as in a new start")
{
    const std::set<std::string> opensAtNext = {"btn_pass", "btn_inTask > tab_daily", "btn_inTask > tab_week",
                                               "btn_goMall > tab_specials", "btn_goMall > tab_chapter"};
    PlayedGame game;
    CHECK(game.driver->Play(*Files::Read("tools/tours/steps/grown.drive"), "tools/tours/steps/grown.drive"));
    // Roles and talents differ as much as they can.
    game.Play(R"(
        ask UpLoadCoins rc_coinArr=['1|9000000','50|400','36|400','5|200','7|90000']
        ask ChangeRoleLevels rc_newLevels=['0=22'] rc_newTupo=['0=15']
        ask TalentWash rc_washArr=['0|0=1=2']
        ask SaveScoreTalk rc_input=0|Good_by_the_road
        wait 1
        restart
        until btn_bigAnonymous
        press btn_bigAnonymous
        until btn_goBattle
        gone UI_Loading
        wait 12
    )");
    CuriousPlayer player;
    for (int press = 0; press < 900; ++press) {
        const std::string way = lobbyWays[size_t(RandomInt(0, int(std::size(lobbyWays))))];
        player.Go(way);
        const std::string pressed = player.Change();
        const Sight changed = player.See();
        REQUIRE(player.ToTheLobby());
        if (pressed.empty() || opensAtNext.contains(way)) continue;
        game.Play("wait 5");  // after many levels in a row the next one has to wait
        const std::string differences = Differences(changed, player.Look(way));
        INFO(way << " > " << pressed << differences);
        CHECK(differences.empty());
    }

    for (const char* way : lobbyWays) player.Look(way);  // takes away the red points of what is new
    for (int stage = 0; stage < 15; ++stage) game.Play("press im_btnRight");  // a new start chooses the latest
    const DateTime now = UtcNow();
    std::map<std::string, Sight> before;
    // Each has its own time, so that all of them ask the backend again.
    for (const char* const& way : lobbyWays) {
        SetWallClock(now + (60 + 5 * (&way - lobbyWays)) * DateTime::minute);
        before[way] = player.Look(way);
    }
    game.Play("restart\nuntil btn_bigAnonymous\npress btn_bigAnonymous\nuntil btn_goBattle\ngone UI_Loading\nwait 12");
    for (const char* const& way : lobbyWays | std::views::reverse) {
        SetWallClock(now + (60 + 5 * (&way - lobbyWays)) * DateTime::minute);
        const std::string differences = Differences(before[way], player.Look(way));
        INFO(std::string(way) << differences);
        CHECK(differences.empty());
    }
}
