/*
 * Builds the server data for tests from the real server.json and replaces six of its keys, so that
 * checks do not depend on values that operators change.
 */
#pragma once
#include "engine/storage/Files.h"
#include "engine/text/Json.h"

// What the operators have decided, but with the tests' own version of what changes often.
inline std::string ServerDataText()
{
    engine::Json data = *engine::ReadJson(*engine::Files::Read("assets/server/server.json"));
    data["newAccount"] = "6=170|1=3000|20=300|50=10|36=3|5=20|r0=1|r1=1|r5=1|r14=1|r16=1|r20=1";
    data["talentGradePercent"] = {50, 30, 15, 4, 1};
    // Eighths and halves are exact in binary, so converted prices carry no error from the rate
    // itself.
    data["ratesFromHKD"] = {{"USD", 0.125}, {"EUR", 0.125}, {"MXN", 2.5}, {"BRL", 0.625}};
    data["doubleDiamondDaysOfMonth"] = {1, 15};
    data["codes"] = {{"@giftwave", "1=2000|20=100|50=2"}};
    data["mails"] = engine::Json::parse(R"([{
        "id": "welcome",
        "published": "2026/01/05 09:00:00",
        "content": {"English": "Supplies|Hold the line."},
        "get": "1=1000|20=50"
    }])");
    return data.dump();
}
