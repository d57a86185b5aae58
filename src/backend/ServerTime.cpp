#include "backend/ServerTime.h"

#include <chrono>
#include <cstdio>

namespace MyGame::Backend {

using namespace std::chrono;

int64_t DayOf(Time time) { return floor<days>(seconds(time)).count(); }

int64_t MondayOf(int64_t day) { return day - int64_t(weekday(sys_days(days(day))).iso_encoding() - 1); }

int WeekdayOf(Time time) { return int(weekday(sys_days(days(DayOf(time)))).c_encoding()); }

static std::string Print(Time time, char separator)
{
    const sys_days day(days(DayOf(time)));
    const year_month_day date(day);
    const int ofDay = int(time - StartOf(DayOf(time)));
    char text[40];
    std::snprintf(text, sizeof text, "%04d%c%02u%c%02u %02d:%02d:%02d", int(date.year()), separator,
                  unsigned(date.month()), separator, unsigned(date.day()), ofDay / 3600, ofDay / 60 % 60, ofDay % 60);
    return text;
}

std::string SlashTime(Time time) { return Print(time, '/'); }
std::string DashTime(Time time) { return Print(time, '-'); }

Time ReadTime(std::string_view text)
{
    int year = 0, hours = 0, minutes = 0, secondsThen = 0;
    unsigned month = 0, day = 0;
    if (std::sscanf(std::string(text).c_str(), "%d%*1[-/]%u%*1[-/]%u %d:%d:%d", &year, &month, &day, &hours, &minutes,
                    &secondsThen) < 3)
        return 0;
    const year_month_day date{std::chrono::year(year), std::chrono::month(month), std::chrono::day(day)};
    if (!date.ok()) return 0;
    return StartOf(sys_days(date).time_since_epoch().count()) + hours * hour + minutes * minute + secondsThen;
}

}  // namespace MyGame::Backend
