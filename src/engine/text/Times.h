#pragma once
#include <compare>
#include <cstdint>
#include <string>
#include <string_view>

// Dates and times of day, without a time zone of their own.
namespace engine {

struct DateTime {
    static constexpr int64_t second = 10'000'000, minute = 60 * second, hour = 60 * minute, day = 24 * hour;

    int64_t ticks = 0;  // of 100 ns, since 1 January of the year 1

    auto operator<=>(const DateTime&) const = default;
    DateTime operator+(int64_t span) const { return {ticks + span}; }
    DateTime operator-(int64_t span) const { return {ticks - span}; }
    int64_t operator-(DateTime other) const { return ticks - other.ticks; }
    DateTime Midnight() const { return {ticks - ticks % day}; }  // at which its day began
};

struct CalendarDate {
    int year = 1, month = 1, day = 1;
    int weekday = 1;  // Sunday is 0
};

CalendarDate CalendarOf(DateTime time);

// ---- the wall clock

DateTime UtcNow();
DateTime LocalNow();  // by the device's time zone

// Sets both for a test or a run that must repeat: from here on they follow the game's real time, and
// the device lives `minutesAhead` of UTC.
void SetWallClock(DateTime utc, int minutesAhead = 0);
void UseDeviceClock();

DateTime FromUnix(int64_t seconds);
int64_t ToUnix(DateTime utc);

// ---- as text

// Fills in yyyy, yy, MM, M, dd, d, HH, H, hh, h, mm, ss, ddd (Tue), MMM (Mar) and tt (AM).
std::string PrintTime(DateTime time, std::string_view pattern = "yyyy-MM-dd HH:mm:ss");
std::string PrintRfc1123(DateTime utc);                              // Tue, 05 Mar 2024 08:00:00 GMT
std::string PrintGeneral(DateTime time, std::string_view language);  // as people there write it

// Dash or slash form, a date alone, two-digit years (30 to 99 lie in the last century), 3/25/2024.
// False, and the time untouched, for anything else.
bool ReadTime(std::string_view text, DateTime& time);

// A device-local time as one number that is kept in preferences.
int64_t PackLocal(DateTime local);
DateTime UnpackLocal(int64_t packed);

}  // namespace engine
