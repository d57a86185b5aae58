/*
 * Converts between the device's clock and the backend's, and turns spans of time into numbers and
 * texts. NoteServerTime stores the lag between both clocks; GetNowJetTime, SecondsSince and
 * MinutesUntil build on it, so a backend time has to be noted first. GetDifferTimeMinutes and
 * GetDifferTimeSecond leave the lag out and measure against the device's clock.
 */
#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "account/player/SaveManager.h"
#include "account/session/BackendManager.h"
#include "engine/core/Log.h"
#include "engine/text/Json.h"
#include "engine/text/Times.h"
#include "ui/LG.h"

namespace MyGame {

using engine::DateTime;

static DateTime Read(const std::string& text)
{
    DateTime time;
    // An unreadable text is only logged; the caller goes on with the time as ReadTime left it.
    if (!engine::ReadTime(text, time)) engine::LogError("no time: " + text);
    return time;
}

// ---- the backend's time

// The lag has a sign: west of the backend the device's clock is behind. Rounded down, it is the same when the answer
// took a second.
void SaveManager::NoteServerTime(const std::string& now)
{
    serverNowTime = now;
    if (loginTime.empty()) loginTime = now;
    // Device 07:00:01, backend 12:00:00: about -299.98 minutes become -300. A plain conversion to
    // int would cut towards zero and give -299.
    jetLagMinutes = int(std::floor(double(Read(GetLocalNowTime()) - Read(now)) / DateTime::minute));
}

std::string SaveManager::GetNowJetTime() const
{
    return engine::PrintTime(engine::LocalNow() - jetLagMinutes * DateTime::minute);
}

int SaveManager::SecondsSince(const std::string& serverTime) const
{
    const int64_t span = Read(GetNowJetTime()) - Read(serverTime);
    // A time that is still ahead gives 0, and the upper limit keeps a very long span from
    // overflowing the int.
    return int(std::clamp<int64_t>(span / DateTime::second, 0, INT32_MAX));
}

int SaveManager::MinutesUntil(const std::string& serverTime) const
{
    return std::max(TwoDifferTimeMinutes(GetNowJetTime(), serverTime), 0);
}

void SaveManager::SaveDataNowTimeToCloud()
{
    BackendManager::me->AskOnce("GetSetTime", {{"rc_getSetTimeData", "saveNow"}});
}

// ---- the device's time

std::string SaveManager::GetLocalNowTime() { return engine::PrintTime(engine::LocalNow()); }
std::string SaveManager::GetLocalNowTime_HourMinutes() { return engine::PrintTime(engine::LocalNow(), "HH:mm"); }

std::string SaveManager::DashTimeFixToSlashTime(std::string dateString)
{
    std::ranges::replace(dateString, '-', '/');
    return dateString;
}

std::string SaveManager::SlashTimeFixToDashTime(std::string dateString)
{
    std::ranges::replace(dateString, '/', '-');
    return dateString;
}

// ---- spans

int SaveManager::GetDifferTimeMinutes(const std::string& saveTimeString)
{
    return saveTimeString.empty() ? 0 : GetTowDateDifferMinutes(saveTimeString, GetLocalNowTime());
}

int SaveManager::GetDifferTimeSecond(const std::string& saveTimeString)
{
    if (saveTimeString.empty()) {
        engine::LogError("saveTimeString的内容是null或者空");  // the time is empty
        return 0;
    }
    return int(std::abs(engine::LocalNow() - Read(saveTimeString)) / DateTime::second);
}

int SaveManager::TwoDifferTimeMinutes(const std::string& startTime, const std::string& endTime)
{
    // Negative when the end comes first, and cut towards zero: 90 seconds give 1, -90 give -1.
    return int((Read(endTime) - Read(startTime)) / DateTime::minute);
}

int SaveManager::GetTowDateDifferMinutes(const std::string& startDate, const std::string& endDate)
{
    return std::abs(TwoDifferTimeMinutes(startDate, endDate));
}

int SaveManager::CalculateMinutesUntilNextMonday()
{
    const DateTime now = engine::UtcNow();
    // Weekdays count from Sunday as 0: Sunday gives 1 day, Saturday 2, and Monday 7, so on a
    // Monday the span runs to the one after.
    const int daysToMonday = 1 + (7 - engine::CalendarOf(now).weekday) % 7;
    return int((now.Midnight() + daysToMonday * DateTime::day - now) / DateTime::minute);
}

std::string SaveManager::MinutesReturnDate(int minutes)
{
    return MinutesReturnDateNoMin(minutes) + std::to_string(minutes % 60) + LG::St("L_fenzhong");
}

std::string SaveManager::MinutesReturnDateNoMin(int _minutes)
{
    // For 1510 minutes, 1510 / 1440 is 1 day and the remaining 70 hold 1 full hour; the last 10
    // are dropped here and added by MinutesReturnDate.
    return std::to_string(_minutes / 1440) + LG::St("L_tian") + std::to_string(_minutes % 1440 / 60) +
           LG::St("L_xiaoshi");
}

std::string SaveManager::GetDifferTimeStringNotMinutes(const std::string& start, const std::string& end)
{
    return MinutesReturnDateNoMin(GetTowDateDifferMinutes(start, end));
}

std::string SaveManager::TimeLeft(int minutes)
{
    return minutes < 60 ? std::to_string(minutes) + LG::St("L_fenzhong") : MinutesReturnDateNoMin(minutes);
}

}  // namespace MyGame
