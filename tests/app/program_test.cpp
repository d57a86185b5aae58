/*
 * Starts the built program through the shell and judges it from outside: by its exit status, its
 * screenshots and its log. Scripts for --drive press buttons and take pictures, while signals and
 * a separate window system test how the program ends. The last test needs no second process: it
 * opens the display without a window, pushes SDL events and reads what the input makes of them.
 */
#include <SDL.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <set>

#include "engine/core/World.h"
#include "engine/desktop.h"
#include "engine/display/Display.h"
#include "engine/drawing/Texture.h"
#include "engine/storage/Files.h"
#include "engine/ui/Input.h"
#include "testing.h"

namespace {

// What a screenshot is made of, in shares of its pixels.
struct Looks {
    // A count, not a share: colours that differ after each channel is cut to 32 steps.
    size_t colours = 0;
    float gold = 0;   // main buttons: sprites of the kit
    float land = 0;   // grass and sand: lit meshes
    float light = 0;  // glyphs
};

Looks LooksOf(const std::filesystem::path& file)
{
    // A missing file is decoded as empty text, and the test stops here if no picture comes of it.
    const engine::AssetRef<engine::Texture> shot = engine::DecodeTexture(engine::Files::Read(file).value_or(""));
    REQUIRE_MESSAGE(shot, file);

    Looks looks;
    std::set<int> colours;
    const float share = 1.f / float(shot->width * shot->height);
    // Four bytes for each pixel; the fourth is not looked at.
    for (size_t at = 0; at < shot->pixels.size(); at += 4) {
        const int red = shot->pixels[at], green = shot->pixels[at + 1], blue = shot->pixels[at + 2];
        // Packs five bits of each channel into one number: 255, 128, 0 becomes 31 << 10 | 16 << 5
        // | 0 = 32256. Slight shading thus does not count as a new colour.
        colours.insert(red / 8 << 10 | green / 8 << 5 | blue / 8);
        if (red > 240 && green > 150 && green < 220 && blue < 110) looks.gold += share;
        // The kinds may overlap: a pixel of 250, 180, 60 counts as gold and as land.
        if (green > 100 && green > blue + 30) looks.land += share;
        if (red > 225 && green > 235 && blue > 240) looks.light += share;
    }
    looks.colours = colours.size();
    return looks;
}

}  // namespace

TEST_CASE("the game's program draws the login, the lobby and a battle")
{
    const auto folder = FreshFolder("program_test");
    std::filesystem::create_directories(folder);
    // The unnamed stream is closed at the end of this statement, so the script is complete before
    // the program starts. A new guest lands in a battle at once, so the script saves a level and
    // restarts to reach the lobby.
    std::ofstream(folder / "look.drive") << R"(
        until btn_bigAnonymous
        wait 1
        shot login.png
        press btn_bigAnonymous
        until btn_accept
        press btn_accept
        until btn_summon
        ask SaveLevelXunHuan rc_saveLevel=1|40000 rc_waveOver=31
        taught
        restart
        until btn_bigAnonymous
        press btn_bigAnonymous
        until btn_goBattle
        wait 2
        shot lobby.png
        press btn_goBattle
        until btn_summon
        wait 4
        press btn_summon
        wait 1
        shot battle.png
    )";
    const std::string program = engine::Device::ProgramFolder() + "/thirty_waves";
    // The program starts inside the folder, because the script, the player's data and the
    // screenshots have relative names.
    const std::string command = "cd '" + folder.string() + "' && '" + program + "' --drive look.drive --data player";
    REQUIRE(std::system(command.c_str()) == 0);

    for (const std::string screen : {"login", "lobby", "battle"}) {
        CAPTURE(screen);
        const Looks looks = LooksOf(folder / (screen + ".png"));
        CHECK(looks.colours > 300);
        CHECK(looks.gold > 0.001f);
        CHECK(looks.land > 0.05f);
        CHECK(looks.light > 0.0005f);
    }
    std::filesystem::remove_all(folder);
}

TEST_CASE("the game's program runs its window until that is closed, and keeps the player's files where they belong")
{
    const auto folder = FreshFolder("window_test");
    const std::string program = "'" + engine::Device::ProgramFolder() + "/thirty_waves'";
    // The -e keeps grep from taking --language for an option of its own. The status of a pipe is
    // that of its last command.
    CHECK(std::system((program + " --help | grep -q -e --language").c_str()) == 0);
    // std::system returns a wait status, from which WEXITSTATUS takes the exit code.
    for (const char* mistake : {"--colour red", "--language korean"})
        CHECK(WEXITSTATUS(std::system((program + " " + mistake + " 2>/dev/null").c_str())) == 2);

    // Sound begins when the window is open. The library takes the signal for a tap on the window's cross.
    // A closed terminal counts as well, also where `nohup` has begun the tests.
    const std::string play = "env --default-signal=HUP HOME='" + folder.string() +
                             "' XDG_DATA_HOME= XDG_CACHE_HOME= " + "SDL_VIDEODRIVER=offscreen SDL_AUDIODRIVER=dummy " +
                             program + R"( &
        while [ -e /proc/$! ] && ! grep -qs SDLAudio /proc/$!/task/*/comm; do sleep 0.1; done
        sleep 2; kill -$SIGNAL $!; wait $!)";
    // The shell ends with the status of `wait`, which is that of the program. 0 means that it
    // closed in order; one killed by TERM would give 143.
    for (const char* signal : {"TERM", "HUP"})
        CHECK(std::system(("SIGNAL=" + std::string(signal) + "; " + play).c_str()) == 0);
    // The two runs above leave one log each, the older one under the second name.
    for (const char* run : {"log.txt", "log.previous.txt"}) {
        const std::string log = engine::Files::Read(folder / ".local/share/thirty-waves" / run).value_or("");
        // A missing log reads as empty text and would pass the search for troubles, so something
        // has to be in it.
        CHECK_MESSAGE(log.find("[info]") != log.npos, run);
        for (const char* trouble : {"[warning]", "[error]"}) CHECK_MESSAGE(log.find(trouble) == log.npos, log);
    }
    std::filesystem::remove_all(folder);
}

TEST_CASE("the game's program ends with its window system, whichever goes first")
{
    const auto player = FreshFolder("system_test");
    // The shell script reads both paths as variables, which spares quoting them in its text.
    setenv("program", (engine::Device::ProgramFolder() + "/thirty_waves").c_str(), 1);
    setenv("player", player.c_str(), 1);
    // Whoever writes to a server that has gone gets a signal, too.
    for (const std::string end : {"kill -PIPE $game; kill $server", "kill $game; kill $server"}) {
        CAPTURE(end);
        // Each round has its own window system, since the script kills it.
        const Desktop desktop;
        // A guest logs in before.
        const std::string play = "server=" + std::to_string(desktop.server) + R"(
            "$program" --data "$player" & game=$!
            while [ -e /proc/$game ] && ! ls "$player"/backend/*.db >/dev/null 2>&1; do
                xdotool search --sync --name '^Thirty Waves$' mousemove --window %1 417 489 click 1
                sleep 0.3
            done
            )" + end + R"(
            timeout 10 tail --pid=$game -s 0.1 -f /dev/null || { kill -KILL $game; false; })";
        // The script fails if the game still runs ten seconds after the signals; it is then
        // killed.
        CHECK(std::system(play.c_str()) == 0);
        const std::string log = engine::Files::Read(player / "log.txt").value_or("");
        CHECK_MESSAGE(log.find("the application quits") != log.npos, log);  // so it has saved
        // The login loop ends when it finds a database, so one left over would make the next round
        // skip the login.
        std::filesystem::remove_all(player);
    }
}

TEST_CASE("a script fails on a wrong text, a name that never was, and trouble that it has not announced")
{
    const std::string script = engine::Files::Where().cache + "/failing.drive";
    const std::string command = "'" + engine::Device::ProgramFolder() + "/thirty_waves' --drive '" + script + "'";
    // The last two cases make the same failing call. Only the announcement before it turns the
    // status from 1 to 0. The short wait gives the answer time to arrive.
    const std::pair<std::string, int> cases[] = {
        {"expect version = wrong", 1},
        {"gone no_such_thing", 1},
        {"ask NoSuchFunction\nwait 0.1", 1},
        {"trouble NoSuchFunction\nask NoSuchFunction\nwait 0.1", 0},
    };
    for (const auto& [lines, status] : cases) {
        engine::Files::Write(script, "until version\n" + lines);
        CHECK_MESSAGE(WEXITSTATUS(std::system((command + " 2>/dev/null").c_str())) == status, lines);
    }
}

TEST_CASE("a mouse and a finger arrive where they touch the window")
{
    engine::World::Reset();
    REQUIRE(engine::Display::Open({.width = 2000, .height = 1000, .b_window = false}));

    SDL_Event touch{};
    // Both subcases touch the same point: the mouse counts in pixels, the finger in shares of the
    // window, and 0.75 * 2000 = 1500, 0.1 * 1000 = 100.
    SUBCASE("mouse") { touch.button = {.type = SDL_MOUSEBUTTONDOWN, .button = SDL_BUTTON_LEFT, .x = 1500, .y = 100}; }
    SUBCASE("finger") { touch.tfinger = {.type = SDL_FINGERDOWN, .fingerId = 7, .x = 0.75f, .y = 0.1f}; }
    SDL_PushEvent(&touch);
    engine::Display::Poll();
    engine::World::Frame(1 / 60.0);

    // The canvas is 750 units high and counts from its middle, upwards.
    CHECK(engine::Input::IsPressed());
    // 1000 pixels are 750 units, so one is 0.75: (1500 - 1000) * 0.75 = 375 across and (500 - 100)
    // * 0.75 = 300 up.
    CHECK(engine::Input::Position().x == doctest::Approx(375));
    CHECK(engine::Input::Position().y == doctest::Approx(300));

    // The type is shared by all members of the union, so this works for both kinds. The release
    // keeps the press from lasting beyond this test.
    touch.type = touch.type == SDL_FINGERDOWN ? SDL_FINGERUP : SDL_MOUSEBUTTONUP;
    SDL_PushEvent(&touch);
    engine::Display::Poll();
    engine::Display::Close();
    engine::World::Reset();
}
