#include <malloc.h>

#include <numeric>

#include "account/player/SaveManager.h"
#include "engine/display/Display.h"
#include "play/played_game.h"

using namespace engine;

// A build with sanitizers keeps its own account of memory.
extern "C" __attribute__((weak)) size_t __sanitizer_get_current_allocated_bytes();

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
        return Follow({"Btn_Select", "btn_pause", "btn_toLobby", "btn_returnToHome"}, {"btn_goBattle"});
    }
    bool ToTheBattle()
    {
        return Follow({"btn_returnToBattle", "btn_goBattle"}, {"btn_summon", "Btn_Select", "btn_returnToHome"});
    }

private:
    bool Follow(const Names& way, const Names& goal)
    {
        const Names wayOut = {"btn_accept", "btn_bigAnonymous", "buttonOK",    "btn_close",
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

}  // namespace

// Only ./marathon runs it.
TEST_CASE("marathon: a restless player fights until the stamina is used up" * doctest::skip())
{
    PlayedGame game;
    Display::Open({.b_window = false});
    const std::string picture = (std::filesystem::temp_directory_path() / "marathon.png").string();
    std::vector<double> memory;
    while (game.troubles.empty() && Compass().ToTheBattle()) {
        game.Play("fight 5\nmonkey 100\nshot " + picture);
        memory.push_back(MegabytesInUse());
        if (memory.size() % 10 > 0) continue;

        std::printf("%zu touches, %.0f MB in use\n", memory.size() * 100, memory.back());
        if (Compass().ToTheLobby()) game.Play("monkey 100");
    }

    INFO("it ended like this: ", picture);
    CHECK(game.troubles == std::vector<std::string>{});
    CHECK(MyGame::SaveManager::me->dic_HaveItems[MyGame::Item::stamina] < 5);

    // Each new stage brings pictures and models that stay, so it counts from the middle on.
    const auto average = [&](double from, double to) {
        const auto first = memory.begin() + long(from * double(memory.size()));
        const auto last = memory.begin() + long(to * double(memory.size()));
        return std::accumulate(first, last, 0.0) / double(last - first);
    };
    CHECK(average(0.75, 1) < 1.05 * average(0.5, 0.75));
}
