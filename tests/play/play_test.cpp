#include "play/played_game.h"

TEST_CASE("the scripts of this folder play through")
{
    for (const auto& script : std::filesystem::directory_iterator("tests/play")) {
        if (script.path().extension() != ".drive") continue;
        const std::string name = script.path().string();
        PlayedGame game;
        CHECK_MESSAGE(game.driver->Play(*engine::Files::Read(name), name), name);
    }
}
