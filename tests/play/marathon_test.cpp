#include <malloc.h>

#include <numeric>

#include "account/SaveManager.h"
#include "engine/core/Log.h"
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

// Random touches may lead anywhere between the login and the result. Something leads back from each place.
struct Compass : MyGame::BattleDriver {
    using BattleDriver::Visible;

    bool ToTheBattle() const
    {
        for (int tries = 0; tries < 200; ++tries) {
            if (const Ref<Object> button =
                    Reachable({"btn_accept", "btn_bigAnonymous", "buttonOK", "btn_close", "btn_back", "btn_continue",
                               "btn_returnToBattle", "btn_goBattle"}))
                Tap(PlaceOf(*button));
            else if (Reachable({"btn_summon", "Btn_Select", "btn_returnToHome"}))
                return true;
            else
                Tap({420, -320});  // a tap beside them closes smaller panels
            Frames(20);
        }
        return false;
    }

    Ref<Object> Reachable(std::initializer_list<std::string> names) const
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
    std::vector<std::string> troubles;
    const int listener = ListenToLog([&](LogKind kind, const std::string& line) {
        if (kind != LogKind::information) troubles.push_back(line);
    });

    const std::string picture = (std::filesystem::temp_directory_path() / "marathon.png").string();
    std::vector<double> memory;
    while (Compass().ToTheBattle() && troubles.empty()) {
        game.Play("fight 20\nmonkey 50\nshot " + picture);
        memory.push_back(MegabytesInUse());
        const size_t rounds = memory.size();
        if (rounds % 20 == 0) std::printf("%zu touches, %.0f MB in use\n", rounds * 50, memory.back());
    }
    StopListeningToLog(listener);

    INFO("it ended like this: ", picture);
    CHECK(troubles == std::vector<std::string>{});
    CHECK(MyGame::SaveManager::me->dic_HaveItems[MyGame::Item::stamina] < 5);
    CHECK(memory.size() > 30 * 20);

    const auto quarter = long(memory.size() / 4);
    const double early = std::accumulate(memory.begin(), memory.begin() + quarter, 0.0);
    const double late = std::accumulate(memory.end() - quarter, memory.end(), 0.0);
    CHECK(late < early * 1.1);
}
