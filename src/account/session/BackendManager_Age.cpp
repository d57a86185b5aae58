// Minors may only play at certain hours. All of this rests unless the login scene switches it on.
#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "engine/core/Log.h"
#include "engine/text/Json.h"
#include "engine/text/Times.h"
#include "ui/popups/UI_PopCom.h"

namespace MyGame {

using engine::DateTime;

void BackendManager::GetUserAge(bool b_frmIDCheckOver)
{
    b_getAgeDoing = true;
    Ask("GetUserAge", {{"rc_get", "get"}}, [this, b_frmIDCheckOver](const engine::Json& answer) {
        b_getAgeDoing = false;
        GetUserAge_OverSet(answer, b_frmIDCheckOver);
    });
}

void BackendManager::GetUserAge_OverSet(const engine::Json& re, bool b_frmIDCheckOver)
{
    if (re.is_null()) {
        _userAge = 18;
        engine::LogError("object re = null");
        return;
    }
    const engine::Json has = jsonStringToHashtable(re);
    isNotLessAgeTime = IsBetweenAge18Time(engine::LenientText(has, "loginTime"));
    if (isNotLessAgeTime) engine::Log("目前是未成年人宵禁时间");  // it is curfew for minors
    if (b_frmIDCheckOver) return;                                 // the identity check knows the age better

    _userAge = int16_t(engine::LenientInt(has, "age"));
    _ABTestID = int16_t(engine::LenientInt(has, "ABTestID"));
    engine::Log("获取年龄成功, ABTestID = " + std::to_string(_ABTestID));  // the age is known
}

void BackendManager::SetUserAge(const std::string& age)
{
    saveAgeDoing = true;
    Ask("SetUserAge", {{"rc_age", age}, {"rc_abTestID", _ABTestID}}, [this](const engine::Json&) {
        saveAgeDoing = false;
        engine::Log("服务器成功保存年龄！");  // the age is stored
    });
}

// True at the hours of the curfew. Minors may play from Friday to Sunday, 20:00 to 20:59, by a clock that is 8 hours
// ahead of the backend's.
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
    if (!b_needIDCard || _userAge > 17 || !IsBetweenAge18Time(serverNowTime) || !UI_PopCom::me) return;
    // "Minors may play on Fridays, weekends and holidays from 20 to 21 h. It is curfew now: you cannot go on."
    TellAndReturn(
        "根据《关于防止未成年人沉迷网络游戏工作的通知》，您可以游玩的时间：周五，周六，周日和法定节假日每日20时-"
        "21时，现在是宵禁时间，您现在无法继续游戏",
        "退出", "时间限制");
}

}  // namespace MyGame
