/*
 * Converts between Unix seconds and the engine's calendar times.
 */
#include "backend/ServerTime.h"

#include "engine/text/Times.h"

namespace MyGame::Backend {

Time Now() { return engine::ToUnix(engine::UtcNow()); }

int WeekdayOf(Time time) { return engine::CalendarOf(engine::FromUnix(time)).weekday; }

// With Sunday as 0, (weekday + 6) % 7 is the number of days since Monday: 0 for Monday, 6 for
// Sunday. Day 0 was a Thursday, so its Monday is day -3.
int64_t MondayOf(int64_t day) { return day - (WeekdayOf(StartOf(day)) + 6) % 7; }

std::string SlashTime(Time time) { return engine::PrintTime(engine::FromUnix(time), "yyyy/MM/dd HH:mm:ss"); }
std::string DashTime(Time time) { return engine::PrintTime(engine::FromUnix(time)); }

Time ReadTime(std::string_view text)
{
    engine::DateTime time = engine::FromUnix(0);
    engine::ReadTime(text, time);
    return engine::ToUnix(time);
}

}  // namespace MyGame::Backend
