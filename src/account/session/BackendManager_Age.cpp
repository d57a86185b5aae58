// Minors may only play at certain hours. All of this rests unless the login scene switches it on.
#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "engine/core/Log.h"
#include "engine/text/Json.h"
#include "engine/text/Times.h"

namespace MyGame {

using engine::DateTime;

void BackendManager::GetUserAge(bool b_frmIDCheckOver)
{
    b_getAgeDoing = true;
    const auto onAnswer = [this, b_frmIDCheckOver](const engine::Json& answer) {
        b_getAgeDoing = false;
        if (answer.is_null()) {
            _userAge = 18;
            engine::LogError("object re = null");
            return;
        }
        isNotLessAgeTime = IsBetweenAge18Time(engine::LenientText(answer, "loginTime"));
        if (b_frmIDCheckOver) return;  // the identity check knows the age better
        _userAge = int(engine::LenientInt(answer, "age"));
        _ABTestID = int(engine::LenientInt(answer, "ABTestID"));
    };
    Ask("GetUserAge", {{"rc_get", "get"}}, onAnswer);
}

void BackendManager::SetUserAge(const std::string& age)
{
    saveAgeDoing = true;
    Ask("SetUserAge", {{"rc_age", age}, {"rc_abTestID", _ABTestID}},
        [this](const engine::Json&) { saveAgeDoing = false; });
}

// Friday to Sunday from 20:00 to 20:59, by a clock that is 8 hours ahead of the backend's.
bool BackendManager::IsBetweenAge18Time(const std::string& serverNowTime)
{
    DateTime time;
    engine::ReadTime(serverNowTime, time);
    time = time + 8 * DateTime::hour;
    const int weekday = engine::CalendarOf(time).weekday;
    const int64_t ofDay = time - time.Midnight();
    const bool b_weekend = weekday == 5 || weekday == 6 || weekday == 0;
    return !b_weekend || ofDay < 20 * DateTime::hour || ofDay > 20 * DateTime::hour + 59 * DateTime::minute;
}

void BackendManager::CheckFangChenMi(const std::string& serverNowTime)
{
    if (!b_needIDCard || _userAge > 17 || !IsBetweenAge18Time(serverNowTime)) return;
    TellAndReturn(
        "根据《关于防止未成年人沉迷网络游戏工作的通知》，您可以游玩的时间：周五，周六，周日和法定节假日每日20时-"
        "21时，现在是宵禁时间，您现在无法继续游戏",
        "退出", "时间限制");
}

}  // namespace MyGame
