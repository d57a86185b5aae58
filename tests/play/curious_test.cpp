#include <regex>

#include "account/snapshot.h"
#include "engine/core/Random.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/Walk.h"
#include "play/played_game.h"

using namespace engine;

namespace {

// Presses whatever a finger can reach in the lobby, unless it leads into battle or out of the session.
struct CuriousPlayer : MyGame::BattleDriver {
    void PressAnything()
    {
        const std::vector<Ref<Object>> buttons = Reachable();
        if (buttons.empty())
            Tap({float(RandomInt(-600, 600)), float(RandomInt(-300, 300))});  // a tooltip waits for it
        else
            Tap(PositionOf(*buttons[size_t(RandomInt(0, int(buttons.size())))]));
        Frames(RandomInt(0, 3) ? 70 : 5);
    }

    // By the way out of each panel; of a reveal, by its cards.
    bool ToTheLobby()
    {
        for (int tries = 0; tries < 100; ++tries) {
            if (const Ref<Object> battle = Visible("btn_goBattle"); battle && WhatCovers(*battle).empty()) return true;
            const std::vector<Ref<Object>> buttons = Reachable();
            const auto out = std::ranges::find_if(buttons, [](const Ref<Object>& button) {
                const std::string& name = button->GetName();
                return name == "buttonOK" || name == "btn_close" || name == "btn_retrun";
            });
            if (out != buttons.end() && tries % 5 != 4)
                Tap(PositionOf(**out));
            else
                PressAnything();
            Frames(45);
        }
        return false;
    }

    // What the panel at the end of the way shows, from the lobby and back: a line for each text and picture, and for
    // each button that answers.
    std::multiset<std::string> Look(std::string_view way)
    {
        for (const auto button : std::views::split(way, std::string_view(" > "))) {
            const Ref<Object> next = Visible({button.begin(), button.end()});
            if (!next || !WhatCovers(*next).empty()) break;
            Tap(PositionOf(*next));
            Frames(60);
        }
        Frames(60);

        static const std::set<std::string> lasting = {
            "layer",     // the stage that the player has chosen
            "btn_idle",  // its red point asks the backend every three minutes
        };
        static const std::regex countdown(R"(\d+:\d\d:\d\d)");
        struct : Visitor {
            std::multiset<std::string> lines;
            bool WantsFaint() const override { return false; }
            void OnGraphic(Graphic& graphic, const Around& around) override
            {
                if (graphic.colour.a * around.alpha <= 0 || !IsOnScreen(*graphic.object)) return;
                const std::string& parent = graphic.object->Parent()->GetName();
                if (lasting.contains(parent)) return;
                std::string line = parent + "/" + graphic.object->GetName() + ":";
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
            seen.lines.insert("answers: " + button->Parent()->GetName() + "/" + button->GetName());
        CHECK(ToTheLobby());
        return seen.lines;
    }

private:
    std::vector<Ref<Object>> Reachable() const
    {
        static const std::set<std::string> leaving = {"btn_goBattle", "btn_logout", "btn_goChangeLanguage"};
        std::vector<Ref<Object>> buttons;
        for (Object* root : World::Roots())
            for (const Ref<Button>& button : root->GetAllBelow<Button>())
                if (!leaving.contains(button->object->GetName()) && IsSeen(*button->object) &&
                    WhatCovers(*button->object).empty())
                    buttons.push_back(button->object);
        return buttons;
    }
};

}  // namespace

TEST_CASE("whatever is pressed in the lobby, there is a way back, and a new start finds what the player had")
{
    PlayedGame game;
    CHECK(game.driver->Play(*Files::Read("tools/tours/steps/grown.drive"), "tools/tours/steps/grown.drive"));
    CuriousPlayer player;
    for (int visit = 0; visit < 3; ++visit) {
        for (int press = 0; press < 100; ++press) player.PressAnything();
        REQUIRE(player.ToTheLobby());
        game.Play("wait 3");
        const auto before = MyGame::Snapshot();
        game.Play("restart\nuntil btn_bigAnonymous\npress btn_bigAnonymous\nuntil btn_goBattle\ngone UI_Loading");
        for (const auto& [what, after] : MyGame::Snapshot()) {
            INFO(what);
            CHECK(before.at(what).dump() == after.dump());
        }
    }
    CHECK(game.troubles == std::vector<std::string>{});
}

TEST_CASE("a panel shows the same after much play as in a new start")
{
    constexpr const char* ways[] = {
        "goldExp/gold",
        "goldExp/diamonds",
        "goldExp/stamina",
        "btn_settings",
        "btn_settings > btn_portrait",
        "btn_rank",
        "btn_rank > tab_2",
        "btn_rank > rank/grid/btn_look",
        "btn_mail > titleGrid/pageCach (Copy)",
        "btn_mail > titleGrid/pageCach (Copy) > btn_news",
        "btn_inTask",
        "btn_inTask > tab_week",
        "btn_page_qiandao0",
        "btn_listReward",
        "btn_idle",
        "btn_pass",
        "btn_outIn",
        "btn_boxes",
        "btn_piggyBank",
        "btn_goFirstPayPack",
        // Not the changing offers: what is bought stays there as sold out until the next ones.
        "btn_goMall > tab_supplies",
        "btn_goMall > tab_supplies > gridDiamond/btn_buy",
        "btn_goMall > tab_boxes",
        "btn_goMall > tab_packs",
        "btn_goMall > tab_specials",
        "btn_goMall > tab_chapter",
        "btn_goMall > tab_diamonds",
        "btn_roles",
        "btn_roles > grid_inTeam/headPrefab (Copy)",
        "btn_roles > grid_inTeam/headPrefab (Copy) > btn_comments",
        "btn_roles > grid_inTeam/headPrefab (Copy) > ID0",
        "btn_roles > grid_inTeam/headPrefab (Copy)[2]",
        "btn_roles > grid_inTeam/headPrefab (Copy)[2] > btn_comments",
        "btn_roles > grid_inTeam/headPrefab (Copy)[2] > ID0",
        "btn_roles > grid_inBag/headPrefab (Copy)",
        "btn_tech",
        "btn_talents > grid_talent/face",
        "btn_talents > grid_talent/face[4]",
        "btn_talents > grid_talent/face > talentHome/btn_look",
        "btn_talents > btn_talentBox",
        "btn_talents > btn_talentBox > btn_setBaoDi > talentTarget/page_0",
        "btn_talents > btn_talentBox > btn_chances",
        "btn_goSummon",
        "btn_goSummon > btn_guests",
        "btn_book",
        "btn_book > grid_role/headRoleCach (Copy)",
        "btn_book > handBook/btn_talent",
        "btn_book > btn_monster",
        "btn_book > handBook/btn_help",
    };
    PlayedGame game;
    CHECK(game.driver->Play(*Files::Read("tools/tours/steps/grown.drive"), "tools/tours/steps/grown.drive"));
    CuriousPlayer player;
    for (int press = 0; press < 150; ++press) player.PressAnything();
    REQUIRE(player.ToTheLobby());
    // So much later that the idle income is full.
    const DateTime later = UtcNow() + 13 * 60 * DateTime::minute;
    SetWallClock(later);
    for (const char* way : ways) player.Look(way);
    std::map<std::string, std::multiset<std::string>> before;
    for (const char* way : ways) {
        SetWallClock(later);
        before[way] = player.Look(way);
    }
    game.Play("restart\nuntil btn_bigAnonymous\npress btn_bigAnonymous\nuntil btn_goBattle\ngone UI_Loading\nwait 12");
    std::set<std::string> told;
    for (const char* way : ways | std::views::reverse) {
        SetWallClock(later);
        const std::multiset<std::string> after = player.Look(way);
        std::vector<std::string> changed;
        std::ranges::set_symmetric_difference(before[way], after, std::back_inserter(changed));
        std::string news;
        for (const std::string& line : changed)
            if (told.insert(line).second) news += (after.contains(line) ? "\n  new start: " : "\n  much play: ") + line;
        INFO(std::string(way) << news);
        CHECK(news.empty());
    }
}
