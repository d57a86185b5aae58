/*
 * Plays the lobby as a finger would: finds the buttons that can be reached, taps one and lets some
 * frames pass. Reachable gathers them from the canvases; PressAnything picks one at random, and
 * ToTheLobby looks among them for a way out, with a random press when there is none. Go follows a
 * written path such as those in lobbyWays, which begin in the lobby, so ToTheLobby has to come
 * between two of them. The player has no fields of its own, and each call goes by what the screen
 * shows at that moment.
 */
#pragma once
#include <algorithm>
#include <ranges>
#include <set>

#include "engine/core/Random.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Walk.h"
#include "play/played_game.h"

// To each panel of the lobby, by one button after the other.
constexpr const char* lobbyWays[] = {
    "goldExp/gold",
    "goldExp/diamonds",
    "goldExp/stamina",
    "btn_settings",
    "btn_settings > btn_portrait",
    "btn_rank",
    "btn_rank > tab_2",
    "btn_mail > titleGrid/pageCach (Copy)",
    "btn_mail > titleGrid/pageCach (Copy) > btn_news",
    "btn_inTask > tab_daily",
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
    "btn_goSummon",
    "btn_goSummon > Image/Image",
    "btn_goSummon > im_rightPageBtn",
    "btn_goSummon > im_rightPageBtn > im_rightPageBtn",
    "btn_book",
    "btn_book > grid_role/headRoleCach (Copy)",
    "btn_book > handBook/btn_talent",
    "btn_book > btn_monster",
};

// Presses whatever a finger can reach in the lobby, unless it leads into battle or out of the session.
struct LobbyPlayer : MyGame::BattleDriver {
    void PressAnything()
    {
        const std::vector<engine::Ref<engine::Object>> buttons = Reachable();
        if (buttons.empty())
            Tap({float(engine::RandomInt(-600, 600)), float(engine::RandomInt(-300, 300))});  // a tooltip waits for it
        else
            Tap(PositionOf(*buttons[size_t(engine::RandomInt(0, int(buttons.size())))]));
        // The upper bound is left out, so two presses in three wait 70 frames and one only 5, and
        // the next may then come while things still move.
        Frames(engine::RandomInt(0, 3) ? 70 : 5);
    }

    // By the way out of each panel; of a reveal, by its cards.
    bool ToTheLobby()
    {
        for (int tries = 0; tries < 100; ++tries) {
            if (IsInLobby()) return true;
            const std::vector<engine::Ref<engine::Object>> buttons = Reachable();
            const auto out = std::ranges::find_if(buttons, [](const auto& button) { return IsWayOut(*button); });
            // At every tenth try, 9, 19 and so on, a random press replaces the way out, so that a
            // way out which changes nothing cannot use up all the tries.
            if (out != buttons.end() && tries % 10 != 9)
                Tap(PositionOf(**out));
            else
                PressAnything();
            Frames(45);
        }
        return false;
    }

    bool IsInLobby() const
    {
        const engine::Ref<engine::Object> battle = Visible("btn_goBattle");
        // The button may be found while a panel lies over it; only uncovered does it mean the
        // lobby.
        return battle && WhatCovers(*battle).empty();
    }

    // From the lobby, by one button after the other: "btn_goMall > tab_boxes". False when one is not there.
    bool Go(std::string_view way)
    {
        bool b_there = true;
        for (const auto button : std::views::split(way, std::string_view(" > "))) {
            const engine::Ref<engine::Object> next = Visible({button.begin(), button.end()});
            b_there = next && WhatCovers(*next).empty();
            // What the earlier steps opened stays open, so the caller still needs ToTheLobby.
            if (!b_there) break;
            Press(next);
            Frames(60);
        }
        Frames(60);
        return b_there;
    }

    // The one in the middle of the screen.
    static std::string Panel()
    {
        std::string name;
        // Climbs from what lies on top and overwrites the name at each step, so the last before
        // the canvas stays: icon, grid, shop under a canvas give shop. Empty when nothing is
        // there.
        for (engine::Ref<engine::Object> up = engine::Pointer::TopAt({0, 0}); up && up->Parent(); up = up->Parent()) {
            if (up->Get<engine::Canvas>()) break;
            name = up->GetName();
        }
        return name;
    }

    static std::string NameOf(const engine::Object& object)
    {
        // The object must have a parent. Its name tells apart buttons that are called the same, as
        // gridDiamond/btn_buy from a btn_buy elsewhere.
        return object.Parent()->GetName() + "/" + object.GetName();
    }

    static bool IsWayOut(const engine::Object& button)
    {
        static const std::set<std::string> out = {"buttonOK",    "btn_close", "btn_retrun",
                                                  "btn_openAll", "btn_skip",  "btn_moreOverBack"};
        return out.contains(button.GetName());
    }

    using Filter = std::function<bool(const engine::Object&)>;
    std::vector<engine::Ref<engine::Object>> Reachable(const Filter& isWanted = {}) const
    {
        struct : engine::Visitor {
            std::vector<engine::Ref<engine::Object>> buttons;
            bool WantsFaint() const override { return true; }
            void OnGraphic(engine::Graphic&, const engine::Around& around) override
            {
                // A button with a face and a text is met twice. Comparing with the last one is
                // enough as long as its graphics come in a row.
                if (around.button && (buttons.empty() || buttons.back() != around.button->object))
                    buttons.push_back(around.button->object);
            }
        } shown;
        for (const engine::Canvas* canvas : engine::AllCanvases()) engine::Walk(*canvas, shown);
        static const std::set<std::string> leaving = {"btn_goBattle", "btn_logout", "btn_goChangeLanguage"};
        // An empty isWanted accepts each button. Only what is seen and uncovered stays, so that a
        // tap at its position can reach it.
        std::erase_if(shown.buttons, [&](const auto& button) {
            return leaving.contains(button->GetName()) || (isWanted && !isWanted(*button)) || !IsSeen(*button) ||
                   !WhatCovers(*button).empty();
        });
        return shown.buttons;
    }
};
