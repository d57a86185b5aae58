/*
 * Plays each .drive tour in a game of its own and compares the joined texts with screens.txt.
 */
#include <set>

#include "kept_list.h"
#include "play/played_game.h"

TEST_CASE("all screens say what docs/screens.txt tells" * doctest::skip(__has_feature(address_sanitizer)))
{
    // Directories are listed in no set order; the set sorts them.
    std::set<std::filesystem::path> tours;
    for (const auto& file : std::filesystem::directory_iterator("tools/tours"))
        if (file.path().extension() == ".drive") tours.insert(file);

    std::string list;
    for (const std::filesystem::path& tour : tours) {
        PlayedGame game;
        CHECK(game.driver->Play(*engine::Files::Read(tour), tour));
        list += game.driver->texts;
    }
    CompareWithKept(list, "screens.txt", ReadHeadedLines);
}
