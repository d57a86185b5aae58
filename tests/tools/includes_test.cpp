/*
 * Reads the sources of the four lower rooms line by line and reports quoted includes of a room
 * that the including one may not know. Paths are relative, so the tests must run from the folder
 * that holds src.
 */
#include <filesystem>
#include <fstream>
#include <set>

#include "testing.h"

TEST_CASE("the lower rooms include nothing that stands above them")
{
    const struct {
        std::string room;
        std::set<std::string> known;
    } rooms[] = {
        {"engine", {"engine"}},
        {"data", {"engine", "data"}},
        {"rules", {"engine", "data", "rules"}},
        {"backend", {"engine", "data", "rules", "backend"}},
    };
    const std::string start = "#include \"";
    for (const auto& rule : rooms) {
        for (const auto& entry : std::filesystem::recursive_directory_iterator("src/" + rule.room)) {
            if (!entry.is_regular_file()) continue;
            std::ifstream file(entry.path());
            for (std::string line; std::getline(file, line);) {
                if (!line.starts_with(start)) continue;
                // From #include "engine/text/Json.h" this takes engine. Without a slash the rest
                // of the line is taken, which no room is called, so such an include is reported
                // too.
                const std::string room = line.substr(start.size(), line.find('/') - start.size());
                if (!rule.known.contains(room)) FAIL_CHECK(entry.path().string(), ": ", line);
            }
        }
    }
}
