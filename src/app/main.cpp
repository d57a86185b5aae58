/*
 * Starts the game from the command line, either in a window for a player or by a script without
 * one. main reads the options, settles language and fonts before a game exists, and fills a
 * Game::Setup that Play or Drive completes with folders or a seed. Errors travel up as exceptions
 * to main, which prints them and returns 2, while Play and Drive return 0 or 1 by how the run
 * ended.
 */
#include <cstdio>
#include <filesystem>
#include <map>
#include <sstream>

#include "app/GameDriver.h"
#include "engine/assets/Resources.h"
#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/display/Display.h"
#include "engine/display/WarmUp.h"
#include "engine/drawing/Font.h"
#include "engine/drawing/Screen.h"
#include "engine/drawing/Texture.h"
#include "engine/services/Device.h"
#include "engine/services/Localisation.h"
#include "engine/storage/Files.h"
#include "engine/text/Numbers.h"
#include "engine/text/Times.h"

// ReadOptions keeps its own list of names and defaults, so a new option has to be entered in both
// places.
constexpr const char* usage = R"(thirty_waves [OPTION...]     opens the game's window
    --data DIR               the player's folder, in place of ~/.local/share/thirty-waves
    --language NAME          such as English or Korean
    --fonts DIR              where the Noto fonts lie, in place of /usr/share/fonts
    --drive SCRIPT           plays by a script, without a window, in a fresh folder unless --data is given
    --seed N                 for a script: its random numbers
    --clock "yyyy-MM-dd HH:mm:ss"   for a script: when it begins, in UTC
    --size WxH               for a script: the screen in pixels
    --pictures DIR           for a script: where its screens are written
    --screens "NAME ..."     for a script: the only screens that count
    --help                   prints this
)";

namespace fs = std::filesystem;
using MyGame::Game;

using Options = std::map<std::string, std::string>;  // by name, without the dashes

// The starting map holds the defaults and is also the list of permitted names: a name without an
// entry here is refused. An option given twice keeps its last value.
static Options ReadOptions(int count, char** arguments)
{
    Options options{{"drive", ""},        {"data", ""},     {"language", ""},
                    {"fonts", ""},        {"seed", "1"},    {"clock", "2030-01-07 08:00:00"},
                    {"size", "1334x750"}, {"pictures", ""}, {"screens", ""}};
    // Names and values come in pairs, hence the step of two. With "--seed 7 --size" count is 4: i
    // = 1 stores the 7, and at i = 3 the value would be argument 4, which does not exist, so the
    // name is refused.
    for (int i = 1; i < count; i += 2) {
        const std::string name = arguments[i];
        if (!name.starts_with("--") || !options.contains(name.substr(2)) || i + 1 == count)
            throw engine::Error(name + " is no option, or lacks its value; --help lists them");
        options[name.substr(2)] = arguments[i + 1];
    }
    return options;
}

// Where the system wants a program's files of this kind.
static std::string UserFolder(const char* variable, const char* inHome)
{
    const char *wanted = std::getenv(variable), *home = std::getenv("HOME");
    // An empty variable counts as unset. With HOME as /home/me and no XDG_DATA_HOME the result is
    // /home/me/.local/share/thirty-waves; without HOME it lies under the current directory.
    const fs::path folder = wanted && *wanted ? fs::path(wanted) : fs::path(home ? home : ".") / inHome;
    return (folder / "thirty-waves").string();
}

// Too little of the content is left to draw a notice with, so the system shows one.
static std::unique_ptr<Game> StartOrTell(const Game::Setup& setup)
{
    // The error is thrown on after the message, so main still prints it and the program ends with
    // 2.
    try {
        return std::make_unique<Game>(setup);
    } catch (const std::exception& error) {
        const std::string advice = "Game files are missing or damaged. Please install the game again.";
        engine::Display::ShowSystemMessage("Thirty Waves", advice + "\n\n" + error.what());
        throw;
    }
}

static int Play(Game::Setup setup)
{
    engine::WarmUp::ForWindow();
    // Only an empty folder is filled in, so --data wins. The cache below stays in the user's own
    // folder even then.
    if (setup.data.empty()) setup.data = UserFolder("XDG_DATA_HOME", ".local/share");
    setup.cache = UserFolder("XDG_CACHE_HOME", ".cache");

    std::unique_ptr<Game> game = StartOrTell(setup);
    // The callback holds `game` by reference and may empty it while the window is open. The loop
    // below therefore asks static functions only and must not use the pointer.
    if (!engine::Display::Open({.title = engine::Device::Application().name,
                                .icon = engine::Resources::Get<engine::Sprite>("loading/icon"),
                                .lost = [&] { game.reset(); }}))
        return 1;
    while (engine::Display::Poll() && !Game::IsOver()) engine::World::Frame(engine::Display::WaitForFrame());
    engine::Display::Close();
    return 0;
}

// Checks the script and its options before the driver is built, so a mistake in them ends the run
// with an error and no game started.
static int Drive(Game::Setup setup, const Options& options)
{
    const std::string& scriptName = options.at("drive");
    const std::optional<std::string> script = engine::Files::Read(scriptName);
    if (!script) throw engine::Error("there is no script " + scriptName);

    engine::DateTime clock;
    uint64_t seed = 0;
    if (!engine::ReadTime(options.at("clock"), clock)) throw engine::Error("--clock wants \"yyyy-MM-dd HH:mm:ss\"");
    if (!engine::ReadNumber(options.at("seed"), seed)) throw engine::Error("--seed wants a number");
    int width = 0, height = 0;
    // Five digits at most are read for each number, which keeps it within an int. "1334x750" gives
    // 1334 and 750; in "100000x5" the sixth digit stands where the x should be, so only one number
    // is read and the size is refused.
    if (std::sscanf(options.at("size").c_str(), "%5dx%5d", &width, &height) != 2)
        throw engine::Error("--size wants WxH");
    engine::Screen::SetPixels(width, height);
    setup.seed = seed;
    if (setup.data.empty()) setup.data = engine::Files::Where().data;
    MyGame::GameDriver driver(setup, clock);
    driver.pictureFolder = options.at("pictures");
    std::istringstream screens(options.at("screens"));
    // Names are split at white space, so one that contains a space can't be given.
    for (std::string name; screens >> name;) driver.wantedScreens.insert(name);
    // From the start, since panels keep a blurred picture of what was there when they opened.
    if (script->find("shot ") != script->npos || !driver.pictureFolder.empty())
        engine::Display::Open({.width = width, .height = height, .b_window = false, .b_forSoftware = true});
    return driver.Play(*script, scriptName) ? 0 : 1;
}

int main(int count, char** arguments)
{
    try {
        // The one option without a value, which is why it is handled before ReadOptions and only
        // when it stands alone. fputs is negative on failure, so the program returns 0 once the
        // text is written and 1 otherwise.
        if (count == 2 && arguments[1] == std::string_view("--help")) return std::fputs(usage, stdout) < 0;
        const Options options = ReadOptions(count, arguments);
        const std::string& language = options.at("language");
        if (!language.empty() && !engine::Localisation::HasLanguage(language))
            throw engine::Error("--language wants English, Chinese, \"Chinese (Taiwan)\", Korean or Vietnam");
        if (!options.at("fonts").empty()) engine::SetFontFolder(options.at("fonts"));
        engine::WarmUp::Enable();
        // An empty data folder is passed on as it is: Play and Drive each put their own default in
        // its place.
        const Game::Setup setup{.content = engine::Device::ProgramFolder() + "/content",
                                .data = options.at("data"),
                                .language = language,
                                .b_keepLog = true};
        return options.at("drive").empty() ? Play(setup) : Drive(setup, options);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 2;
    }
}
