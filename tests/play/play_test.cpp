#include <set>

#include "play/played_game.h"

// Each is a subcase with the name of its file: -tc=scripts -sc=guest
TEST_CASE("scripts")
{
    std::set<std::filesystem::path> scripts;
    for (const auto& file : std::filesystem::recursive_directory_iterator("tests/play"))
        if (file.path().extension() == ".drive") scripts.insert(file);

    for (const std::filesystem::path& script : scripts) {
        SUBCASE(script.stem().c_str())
        {
            PlayedGame game;
            CHECK(game.driver->Play(*engine::Files::Read(script), script));
        }
    }
}
