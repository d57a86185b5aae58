#include <doctest/doctest.h>

#include "engine/core/Log.h"
#include "engine/text/Json.h"

using namespace engine;

TEST_CASE("JSON keeps the order of members, and bad text is none")
{
    const auto value = ReadJson(R"({"b":"2","a":1})");
    REQUIRE(value);
    CHECK(value->begin().key() == "b");
    CHECK(LenientInt(*value, "b") == 2);
    CHECK(LenientInt(*value, "missing") == 0);
    CHECK(StrictInt(Member(*value, "a")) == 1);
    CHECK_THROWS_AS(StrictInt(Member(*value, "b")), Error);
    CHECK_THROWS_AS(Member(*value, "missing"), Error);
    CHECK_FALSE(ReadJson(R"({"b":)"));
}
