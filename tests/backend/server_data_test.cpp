#include "backend/backend_fixture.h"

using namespace MyGame;
using namespace MyGame::Backend;

TEST_CASE("what the operators wrote can be read by players in every language, and redeemed")
{
    const ServerData data = ReadServerData(ServerDataText());
    std::vector<engine::Json> texts = {data.postContent, data.pub_talentBoxPer};
    for (const Mail& mail : data.mails) texts.push_back(engine::Member(*engine::ReadJson(mail.body), "content"));
    for (const engine::Json& text : texts)
        for (const char* language : {"English", "Chinese", "Chinese (Taiwan)", "Korean", "Vietnam"})
            CHECK(text.contains(language));

    for (const auto& [code, goods] : data.codes) {
        // The client sends only codes of this form.
        CHECK(code.size() == 9);
        CHECK(code.find('@') != code.npos);
        CHECK(code.find('g') != code.npos);
    }
    int percent = 0;
    for (int grade : data.talentGradePercent) percent += grade;
    CHECK(percent == 100);
}

TEST_CASE("a fault in the operators' file is named")
{
    std::string text = ServerDataText();
    text.replace(text.find("\"weekPack\""), 10, "\"yearPack\"");
    CHECK_THROWS_WITH(ReadServerData(text), "server data: no kind of pack is called yearPack");
}
