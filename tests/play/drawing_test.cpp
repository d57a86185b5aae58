// The real screens as the display gets and draws them.
#include <algorithm>
#include <set>

#include "engine/display/Display.h"
#include "play/played_game.h"

using namespace engine;

// A layer counts when it has a background or at least one batch, so a frame whose layers are all
// empty shows no world.
static bool ShowsWorld(const Frame& frame)
{
    return std::ranges::any_of(
        frame.layers, [](const Frame::Layer& layer) { return layer.view.b_background || !layer.view.batches.empty(); });
}

TEST_CASE_FIXTURE(PlayedGame, "the lobby is not drawn behind any page that fills the screen")
{
    Play("until btn_bigAnonymous\npress btn_bigAnonymous\nuntil btn_accept\npress btn_accept\ngone login");
    for (int stage = 40000; stage < 40014; ++stage)
        Play("ask SaveLevelXunHuan rc_saveLevel=1|" + std::to_string(stage) + " rc_waveOver=31");

    for (const std::string button :
         {"btn_roles", "btn_goSummon", "btn_talents", "btn_tech", "btn_goMall", "btn_book"}) {
        CAPTURE(button);
        Play("wait 0.5\nrestart\nuntil btn_bigAnonymous\npress btn_bigAnonymous\nuntil btn_goBattle\nwait 2");
        // The world has to be seen before the page opens, or the check after the press would pass
        // for a page that hides nothing.
        CHECK(ShowsWorld(CollectFrame()));
        Play("press " + button + "\nwait 1.5");
        CHECK_FALSE(ShowsWorld(CollectFrame()));
    }
}

TEST_CASE_FIXTURE(PlayedGame, "each quality shows nearly the same, drawn into the window or between bars")
{
    Play("until btn_bigAnonymous\nwait 1");
    // Opens the display anew for each quality and height. All shots go to the same file, so each
    // is decoded before the next one replaces it.
    const auto look = [&](PictureQuality quality, int height) {
        const std::string file = player / "shot.png";
        REQUIRE(Display::Open({.height = height, .b_window = false, .quality = quality}));
        REQUIRE(Display::Shot(file));
        Display::Close();
        return DecodeTexture(Files::Read(file).value_or(""))->pixels;
    };

    const std::vector<uint8_t> best = look(PictureQuality::full, 750);
    // A blank picture would match other blank ones, so the first must hold more than 200 different
    // byte values.
    CHECK(std::set(best.begin(), best.end()).size() > 200);
    for (const int height : {1000, 750}) {
        for (const PictureQuality quality : {PictureQuality::full, PictureQuality::plain, PictureQuality::half}) {
            CAPTURE(height);
            CAPTURE(int(quality));
            const std::vector<uint8_t> pixels = look(quality, height);
            REQUIRE(pixels.size() == best.size());
            double difference = 0;
            for (size_t i = 0; i < best.size(); ++i) difference += std::abs(pixels[i] - best[i]);
            // The mean over all bytes: if one in ten is off by 10, it is 1 and passes; if each is
            // off by 2, it fails.
            CHECK(difference / double(best.size()) < 2);
        }
    }
}
