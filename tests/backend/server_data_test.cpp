#include <regex>

#include "backend/backend_fixture.h"
#include "rules/Claims.h"
#include "rules/Talents.h"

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

    for (const auto& [code, goods] : data.codes) CHECK(Rules::IsGiftCode(code));
}

TEST_CASE("players are told the odds of talent boxes as they are")
{
    const ServerData data = ReadServerData(ServerDataText());
    int percent = 0;
    std::vector<std::string> told = {std::to_string(Rules::talentsForSureGrade3) + "[^%]",
                                     std::to_string(Rules::talentsForSureTarget) + "[^%]"};
    for (int grade : data.talentGradePercent) {
        percent += grade;
        told.push_back(" " + std::to_string(grade) + "%");
    }
    CHECK(percent == 100);
    for (const auto& [language, text] : data.pub_talentBoxPer.items())
        for (const std::string& number : told)
            CHECK_MESSAGE(std::regex_search(text.get<std::string>(), std::regex(number)), language, " lacks ", number);
}

TEST_CASE("a fault in the operators' file is named")
{
    std::string text = ServerDataText();
    text.replace(text.find("\"weekPack\""), 10, "\"yearPack\"");
    CHECK_THROWS_WITH(ReadServerData(text), "server data: no kind of pack is called yearPack");
}
