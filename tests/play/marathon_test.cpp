#include <malloc.h>

#include <numeric>

#include "account/player/SaveManager.h"
#include "battle/GameManager.h"
#include "battle/field/SupplyHome.h"
#include "engine/display/Display.h"
#include "engine/text/Numbers.h"
#include "play/played_game.h"
#include "rules/LoopLevels.h"

using namespace engine;

// A build with sanitizers keeps its own account of memory.
extern "C" __attribute__((weak)) size_t __sanitizer_get_current_allocated_bytes();

// A software driver keeps textures on the heap, and each panel that is seen for the first time brings some.
static double MegabytesOfTextures() { return double(Display::LastFrame().textureBytes) / (1 << 20); }

static double MegabytesInUse()
{
    const auto sanitizer = __sanitizer_get_current_allocated_bytes;
    const struct mallinfo2 own = mallinfo2();
    return double(sanitizer ? sanitizer() : own.uordblks + own.hblkhd) / (1 << 20);
}

namespace {

using Names = std::vector<std::string>;

// Random touches may lead anywhere between the login and a result. Something leads on from each place.
struct Compass : MyGame::BattleDriver {
    bool ToTheLobby()
    {
        return Follow({"Btn_Select", "btn_pause", "btn_toLobby", "btn_returnToHome"},
                      {"btn_goBattle", "btn_returnToBattle"});
    }
    bool ToTheBattle()
    {
        return Follow({"btn_returnToBattle", "btn_goBattle"}, {"btn_summon", "Btn_Select", "btn_returnToHome"});
    }

private:
    bool Follow(const Names& way, const Names& goal)
    {
        const Names wayOut = {"button",  // where the advisor's hand points, and nothing else can be pressed
                              "btn_accept", "btn_bigAnonymous", "buttonOK",    "btn_close",
                              "btn_retrun", "btn_back",         "btn_continue"};
        for (int tries = 0; tries < 200; ++tries) {
            if (Reachable(goal)) return true;
            if (const Ref<Object> on = Reachable(way))
                Tap(PositionOf(*on));
            else if (const Ref<Object> out = Reachable(wayOut))
                Tap(PositionOf(*out));
            else
                Do("monkey", "5");  // sooner or later they find the way out
            Frames(20);
        }
        return false;
    }

    Ref<Object> Reachable(const Names& names) const
    {
        for (const std::string& name : names)
            for (int n = 1; const Ref<Object> button = Visible(name + "[" + std::to_string(n) + "]"); ++n)
                if (WhatCovers(*button).empty()) return button;
        return nullptr;
    }
};

struct Runner {
    int stagesWon;
    int battles;   // as many as the stamina pays for at first
    int patience;  // rounds of touches, after which the base is given up
};

// Eight begin on a map each. The last has all the stamina of a new player, and short battles.
constexpr int never = 9999;
constexpr Runner runners[] = {{0, 12, never}, {1, 12, never}, {2, 12, never}, {3, 12, never}, {4, 12, never},
                              {5, 12, never}, {6, 12, never}, {7, 12, never}, {1, 36, 2}};

int Stamina() { return MyGame::SaveManager::me->Stock(MyGame::Item::stamina); }

void LeadToTheStart(PlayedGame& game, const Runner& runner)
{
    game.Play("until btn_bigAnonymous\npress btn_bigAnonymous\nuntil btn_accept\npress btn_accept\nuntil btn_summon");
    for (int stage = 0; stage < runner.stagesWon; ++stage)
        game.Play("ask SaveLevelXunHuan rc_waveOver=31 rc_saveLevel=1|" + std::to_string(40000 + stage));
    for (int left = Stamina() / MyGame::Rules::priceOfBattle.count; left > runner.battles; --left)
        game.Play("ask CheckTickets rc_modeID=0");
    game.Play("wait 1\nrestart");
}

}  // namespace

// Only tools/marathon runs it, in a process for each runner.
TEST_CASE("marathon: a restless player fights until the stamina is used up" * doctest::skip() * doctest::timeout(7200))
{
    size_t number = 0;
    REQUIRE((std::getenv("RUNNER") && ReadNumber(std::getenv("RUNNER"), number) && number < std::size(runners)));
    const Runner& runner = runners[number];

    PlayedGame game("2030-01-07 08:00:00", number + 1);
    Display::Open({.b_window = false, .b_forSoftware = true});
    LeadToTheStart(game, runner);

    const std::string picture = Device::ProgramFolder() + "/marathon_" + std::to_string(number) + ".png";
    std::vector<double> memory;
    while (game.troubles.empty() && Compass().ToTheBattle()) {
        game.Play("fight 5\nmonkey 100\nshot " + picture);
        memory.push_back(MegabytesInUse() - MegabytesOfTextures());
        const bool b_fights = MyGame::GameManager::b_init && MyGame::SupplyHome::me;  // it may have logged out
        if (memory.size() % runner.patience == 0 && b_fights) MyGame::SupplyHome::me->SetDamage(1e6f);
        if (memory.size() % 10 == 0 && Compass().ToTheLobby()) game.Play("monkey 100");
    }

    INFO("it ended like this: ", picture);
    REQUIRE(game.troubles == std::vector<std::string>{});
    REQUIRE(Stamina() < MyGame::Rules::priceOfBattle.count);

    // Each new stage brings models and sounds that stay, so it counts from the middle on.
    const auto average = [&](double from, double to) {
        const auto first = memory.begin() + long(from * double(memory.size()));
        const auto last = memory.begin() + long(to * double(memory.size()));
        return std::accumulate(first, last, 0.0) / double(last - first);
    };
    CHECK(average(0.75, 1) < 1.04 * average(0.5, 0.75));
    CHECK(MegabytesOfTextures() < 300);
}
