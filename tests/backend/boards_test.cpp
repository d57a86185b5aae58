/*
 * Plays battles for two accounts, takes the tables standings and clears out of the closed
 * database, and expects the next backend to return the same boards as before.
 */
#include <sqlite3.h>

#include "backend/backend_fixture.h"

using namespace MyGame::Backend;

TEST_CASE_FIXTURE(BackendWorld, "accounts from a file without standings are on the boards")
{
    Enter("first");
    Battle(0, 31);
    Battle(1, 31);
    Enter("second");
    Battle(0, 31);
    const auto boards = [&] {
        return engine::Json{Run("GetRankData"), Run("GetBackendRankData", {{"rc_rankName", "Rank_Season"}})};
    };
    const engine::Json before = boards();

    backend.reset();
    int files = 0;
    for (const auto& file : std::filesystem::directory_iterator(folder)) {
        if (file.path().extension() != ".db") continue;
        sqlite3* connection = nullptr;
        sqlite3_open(file.path().c_str(), &connection);
        // Counts a file only if both tables were there to drop; otherwise the comparison below
        // would prove nothing.
        files +=
            sqlite3_exec(connection, "DROP TABLE standings; DROP TABLE clears", nullptr, nullptr, nullptr) == SQLITE_OK;
        sqlite3_close(connection);
    }
    REQUIRE(files == 1);
    Restart();
    LogIn("second");
    CHECK(boards() == before);
}
