#include <doctest/doctest.h>
#include <sodium.h>

#include <clocale>
#include <cmath>

#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/services/Device.h"
#include "engine/text/Hash.h"
#include "engine/text/Json.h"
#include "engine/text/Numbers.h"
#include "engine/text/Times.h"
#include "engine/text/Unicode.h"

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
    CHECK(StrictNumber(Member(*value, "a")) == 1);
    CHECK_THROWS_AS(StrictBool(Member(*value, "a")), Error);
    CHECK_THROWS_AS(Member(*value, "missing"), Error);
    CHECK_FALSE(ReadJson(R"({"b":)"));
}

namespace {

struct DecimalComma {
    DecimalComma()
    {
        setenv("LOCPATH", (Device::ProgramFolder() + "/locales").c_str(), 1);  // the build makes it
        std::setlocale(LC_ALL, "de_DE.UTF-8");
        unsetenv("LOCPATH");
    }
    ~DecimalComma() { std::setlocale(LC_ALL, "C"); }
};

}  // namespace

TEST_CASE_FIXTURE(DecimalComma, "numbers read and print the same on a device with decimal comma")
{
    REQUIRE(std::to_string(1.5) == "1,500000");
    struct {
        std::string printed;
        const char* wanted;
    } cases[] = {
        {PrintNumber(1.5f), "1.5"},
        {PrintNumber(16 / 31.f), "0.516129"},
        {PrintNumber(38.8f), "38.8"},
        {PrintNumber(12345678.f), "12345680"},
        {PrintNumber(1e7), "10000000"},
        {PrintNumber(0.00005f), "0.00005"},
        {PrintNumber(-0.1), "-0.1"},
        {PrintNumber(100.f), "100"},
        {PrintFixed(2.35f, 1), "2.4"},
        {PrintFixed(1234567890.0 / 1024, 2), "1205632.71"},
        {PrintFixed(4.f, 1), "4.0"},
        {PrintPadded(-7, 3), "-007"},
        {PrintNumber(Rounded(2.25f, 1)), "2.2"},
        {PrintNumber(Rounded(2.35f, 1)), "2.4"},
    };
    for (const auto& [printed, wanted] : cases) CHECK(printed == wanted);
    CHECK(ReadJson("[1.5]")->dump() == "[1.5]");

    float number = 7;
    CHECK((ReadNumber(" +1.5 ", number) && number == 1.5f));
    uint8_t small = 7;
    for (const char* bad : {"256", "-1", "", "1x", "0x1", "1.5"}) CHECK_FALSE(ReadNumber(bad, small));
    for (const char* bad : {"nan", "inf", "1,5"}) CHECK_FALSE(ReadNumber(bad, number));
    CHECK(small == 7);

    CHECK(Whole(NAN) == 0);
    CHECK(Whole(-2.9f) == -2);
    CHECK(Whole(1e20f) == 2147483647);
    CHECK(RoundedWhole(12.5f) == 12);
}

TEST_CASE("texts count in 16-bit units and survive broken bytes")
{
    CHECK(Length16("a中😀") == 4);
    CHECK(First16("a中😀", 3) == "a中");
    std::string_view broken = "\xE4\xB8z\xFF";
    CHECK(TakeCharacter(broken) == 0xFFFD);
    CHECK(TakeCharacter(broken) == 'z');
    CHECK(TakeCharacter(broken) == 0xFFFD);
    CHECK(TakeCharacter(broken) == 0);
    std::string written;
    for (const char32_t c : U"é中😀")
        if (c) AddCharacter(written, c);
    CHECK(written == "é中😀");
}

TEST_CASE("times are read leniently and written exactly")
{
    struct {
        const char* text;
        const char* read;
    } cases[] = {
        {"2024-03-05 08:09:10", "2024-03-05 08:09:10"},
        {"2024/3/5 8:09", "2024-03-05 08:09:00"},
        {" 2024-02-29", "2024-02-29 00:00:00"},
        {"68-12-31", "1968-12-31 00:00:00"},
        {"12/25/2031 7:00", "2031-12-25 07:00:00"},
        {"2024-03-05T08:09:10.25", "2024-03-05 08:09:10"},
        {"2023-02-29", "no"},
        {"2024-03-05 24:00", "no"},
        {"2024-03", "no"},
        {"soon", "no"},
        {"", "no"},
        {"2024-03-05 8", "no"},
        {"2024-03-05 08:09:10 x", "no"},
    };
    for (const auto& [text, read] : cases) {
        DateTime time;
        CHECK((ReadTime(text, time) ? PrintTime(time) : "no") == read);
    }

    World::Reset();
    DateTime start;
    ReadTime("2024-03-05 08:00:00", start);
    SetWallClock(start, 480);
    World::Frame(61);
    CHECK(PrintRfc1123(UtcNow()) == "Tue, 05 Mar 2024 08:01:01 GMT");
    CHECK(PrintGeneral(LocalNow(), "English") == "3/5/2024 4:01:01 PM");
    CHECK(PrintGeneral(start + 270 * DateTime::minute, "English") == "3/5/2024 12:30:00 PM");
    CHECK(PrintGeneral(start - 450 * DateTime::minute, "English") == "3/5/2024 12:30:00 AM");
    CHECK(CalendarOf(LocalNow()).weekday == 2);
    CHECK(UnpackLocal(PackLocal(LocalNow())) == LocalNow());
    CHECK(FromUnix(ToUnix(start)) == start);
    UseDeviceClock();
}

TEST_CASE("digests and encodings")
{
    CHECK(Md5("") == "d41d8cd98f00b204e9800998ecf8427e");
    CHECK(ToBase64(HmacSha1("what do ya want for nothing?", "Jefe")) == "7/zfauXrL6LSdBbV8YTfnCWafHk=");
    CHECK(FromBase64("aGkh") == "hi!");
    CHECK(PercentEncoded("a b/中") == "a%20b%2F%E4%B8%AD");

    unsigned char publicKey[crypto_sign_PUBLICKEYBYTES], secretKey[crypto_sign_SECRETKEYBYTES];
    unsigned char mark[crypto_sign_BYTES];
    crypto_sign_keypair(publicKey, secretKey);
    crypto_sign_detached(mark, nullptr, reinterpret_cast<const unsigned char*>("patch"), 5, secretKey);
    const std::string key = ToBase64({reinterpret_cast<char*>(publicKey), sizeof publicKey});
    const std::string signature = ToBase64({reinterpret_cast<char*>(mark), sizeof mark});
    CHECK(IsSigned("patch", signature, key));
    CHECK_FALSE(IsSigned("Patch", signature, key));
    CHECK_FALSE(IsSigned("patch", "", key));
}
