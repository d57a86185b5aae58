#include "account/snapshot.h"
#include "engine/core/Random.h"
#include "engine/ui/Button.h"
#include "play/played_game.h"

using namespace engine;

namespace {

// Presses whatever a finger can reach in the lobby, unless it leads into battle or out of the session.
struct CuriousPlayer : MyGame::BattleDriver {
    void PressAnything()
    {
        const std::vector<Ref<Object>> buttons = Reachable();
        if (!buttons.empty()) Tap(PositionOf(*buttons[size_t(RandomInt(0, int(buttons.size())))]));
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
