/*
 * Renames one kind of pack in the operators' text and expects an error naming it.
 */
#include "backend/backend_fixture.h"

using namespace MyGame::Backend;

TEST_CASE("a fault in the operators' file is named")
{
    std::string text = ServerDataText();
    text.replace(text.find("\"weekPack\""), 10, "\"yearPack\"");
    CHECK_THROWS_WITH(ReadServerData(text), "server data: no kind of pack is called yearPack");
}
