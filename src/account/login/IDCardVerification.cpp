/*
 * Asks the identity service about a number and a name with a signed request. GoCheckWebIE sends
 * it, waits for the answer and leaves the result in two static fields, the status code and,
 * through SetAge, the age. Both belong to the class and not to one object, so a later check
 * overwrites them.
 */
#include "account/login/IDCardVerification.h"

#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/net/Http.h"
#include "engine/text/Hash.h"
#include "engine/text/Json.h"
#include "engine/text/Numbers.h"
#include "engine/text/Times.h"

namespace MyGame {

using namespace engine;

int IDCardVerification::_statusCode = -1;
int IDCardVerification::_age = 18;

const Class<IDCardVerification> IDCardVerification::listed =
    Class<IDCardVerification>("IDCardVerification")
        .Static("_statusCode", &IDCardVerification::_statusCode)
        .Static("_age", &IDCardVerification::_age);

Routine IDCardVerification::GoCheckWebIE(std::string idCard, std::string name)
{
    const std::string date = PrintRfc1123(UtcNow());
    // The service computes the same signature from the headers, so the date and source signed here
    // must equal the ones sent below to the letter.
    const std::string signature = HMACSHA1Text("x-date: " + date + "\nx-source: market", key);
    const HttpHeaders headers = {
        {"X-Source", "market"},
        {"X-Date", date},
        {"Authorization", "hmac id=\"" + keyId +
                              "\", algorithm=\"hmac-sha1\", headers=\"x-date x-source\", signature=\"" + signature +
                              "\""},
    };
    const HttpRequest answer =
        HttpRequest::Get(gateway + "/release/eid/check?idcard=" + idCard + "&name=" + PercentEncoded(name), headers);
    co_await Until([&] { return answer.HasEnded(); });

    // A failed request counts as not verified, with code 1, and leaves the age alone.
    const bool b_verified = !answer.HasFailed() && answer.Body().find("\"res\":\"1\"") != std::string::npos;
    if (b_verified) SetAge(answer.Body(), answer.Header("Date"));
    _statusCode = b_verified ? 0 : 1;
    // "The check has answered." The answer itself names the player and stays out of the log.
    Log("身份验证返回 " + std::to_string(_statusCode));
}

std::string IDCardVerification::HMACSHA1Text(const std::string& EncryptText, const std::string& EncryptKey)
{
    return ToBase64(HmacSha1(EncryptText, EncryptKey));
}

// The year is the service's: children know how to set a clock.
void IDCardVerification::SetAge(const std::string& getRead, const std::string& date)
{
    const Json answer = ReadJson(getRead).value_or(Json::object());
    const std::string birthday = LenientText(answer.value("result", Json::object()), "birthday");
    // An HTTP date has its four-digit year at index 12, after weekday, day and month; a header too
    // short for that falls back to the clock here.
    const int64_t year = LenientInt(Json(date.size() > 16 ? date.substr(12, 4) : PrintTime(UtcNow(), "yyyy")));
    if (int born = 0; ReadNumber(birthday.substr(0, 4), born)) _age = int(year) - born;
}

}  // namespace MyGame
