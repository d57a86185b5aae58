/*
 * Converts between ticks, calendar dates, Unix seconds and text. Calendar work goes through
 * std::chrono days counted from 1970, with unixStart as the bridge to ticks counted from the year
 * 1. UtcNow and Offset both look at wallClock, so once SetWallClock has filled it, LocalNow,
 * PackLocal and UnpackLocal follow it too. ReadTime takes the date off the front with TakeNumber
 * and leaves the rest to ReadTimeOfDay.
 */
#include "engine/text/Times.h"

#include <algorithm>
#include <chrono>
#include <ctime>
#include <optional>

#include "engine/core/Clock.h"
#include "engine/text/Numbers.h"

namespace engine {

using Days = std::chrono::sys_days;

// From the year 1 to 1970: 719162 days of 864'000'000'000 ticks each.
static constexpr int64_t unixStart = 621'355'968'000'000'000;  // ticks

static DateTime FromDays(Days days) { return {unixStart + days.time_since_epoch().count() * DateTime::day}; }

CalendarDate CalendarOf(DateTime time)
{
    // Going to midnight first makes the division exact; otherwise a time before 1970 would be cut
    // toward 0 and land on the next day.
    const Days days{std::chrono::days{(time.Midnight().ticks - unixStart) / DateTime::day}};
    const std::chrono::year_month_day date{days};
    return {int(date.year()), int(unsigned(date.month())), int(unsigned(date.day())),
            int(std::chrono::weekday{days}.c_encoding())};
}

// ---- the wall clock

namespace {
// A set time together with the RealTime() at which it was set; what has passed since then moves it
// on.
struct WallClock {
    DateTime utc;
    double realTime;
    int minutesAhead;
};
}  // namespace
static std::optional<WallClock> wallClock;

DateTime UtcNow()
{
    if (wallClock) return wallClock->utc + int64_t(std::max(RealTime() - wallClock->realTime, 0.) * DateTime::second);
    const auto now = std::chrono::system_clock::now().time_since_epoch();
    return {unixStart + std::chrono::duration_cast<std::chrono::nanoseconds>(now).count() / 100};
}

// Takes the moment in question, because the device's offset can change within a year with summer
// time.
static int64_t Offset(DateTime utc)
{
    if (wallClock) return wallClock->minutesAhead * DateTime::minute;
    const std::time_t seconds = ToUnix(utc);
    std::tm local{};
    localtime_r(&seconds, &local);
    return local.tm_gmtoff * DateTime::second;
}

DateTime LocalNow()
{
    const DateTime utc = UtcNow();
    return utc + Offset(utc);
}

void SetWallClock(DateTime utc, int minutesAhead) { wallClock = {utc, RealTime(), minutesAhead}; }
void UseDeviceClock() { wallClock.reset(); }

DateTime FromUnix(int64_t seconds) { return {unixStart + seconds * DateTime::second}; }
int64_t ToUnix(DateTime utc) { return (utc.ticks - unixStart) / DateTime::second; }

// ---- as text

static constexpr const char* dayNames[] = {"Sun", "Mon", "Tue", "Wed", "Thu", "Fri", "Sat"};
static constexpr const char* monthNames[] = {"Jan", "Feb", "Mar", "Apr", "May", "Jun",
                                             "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"};

// Goes through the pattern from the left and puts in the first field that fits; other characters
// are copied. A letter cannot be escaped, so plain words with a d, h, H or M in them would be
// changed.
std::string PrintTime(DateTime time, std::string_view pattern)
{
    const CalendarDate date = CalendarOf(time);
    const int seconds = int(time.ticks % DateTime::day / DateTime::second);
    // Hour 0 gives 11 % 12 + 1 = 12, hour 12 also gives 12, and hour 13 gives 1.
    const int hour = seconds / 3600, hour12 = (hour + 11) % 12 + 1;

    // Of two that begin alike the longer comes first.
    const std::pair<std::string_view, std::string> fields[] = {
        {"yyyy", PrintPadded(date.year, 4)},
        {"yy", PrintPadded(date.year % 100, 2)},
        {"MMM", monthNames[date.month - 1]},
        {"MM", PrintPadded(date.month, 2)},
        {"M", PrintNumber(date.month)},
        {"ddd", dayNames[date.weekday]},
        {"dd", PrintPadded(date.day, 2)},
        {"d", PrintNumber(date.day)},
        {"HH", PrintPadded(hour, 2)},
        {"H", PrintNumber(hour)},
        {"hh", PrintPadded(hour12, 2)},
        {"h", PrintNumber(hour12)},
        {"mm", PrintPadded(seconds / 60 % 60, 2)},
        {"ss", PrintPadded(seconds % 60, 2)},
        {"tt", hour < 12 ? "AM" : "PM"},
    };

    std::string text;
    while (!pattern.empty()) {
        const auto field = std::ranges::find_if(fields, [&](const auto& f) { return pattern.starts_with(f.first); });
        const bool b_known = field != std::end(fields);
        text += b_known ? field->second : std::string(1, pattern[0]);
        pattern.remove_prefix(b_known ? field->first.size() : 1);
    }
    return text;
}

// GMT is added afterwards, since its M would be replaced by the month.
std::string PrintRfc1123(DateTime utc) { return PrintTime(utc, "ddd, dd MMM yyyy HH:mm:ss") + " GMT"; }

std::string PrintGeneral(DateTime time, std::string_view language)
{
    constexpr std::pair<std::string_view, std::string_view> patterns[] = {
        {"Chinese", "yyyy/M/d H:mm:ss"},   {"Chinese (Taiwan)", "yyyy/M/d H:mm:ss"}, {"Korean", "yyyy-MM-dd H:mm:ss"},
        {"Vietnam", "dd/MM/yyyy H:mm:ss"}, {"English", "M/d/yyyy h:mm:ss tt"},
    };
    for (const auto& [name, pattern] : patterns)
        if (name == language) return PrintTime(time, pattern);
    return PrintTime(time);
}

// Takes a number off the text, and the separator after it.
static bool TakeNumber(std::string_view& text, std::string_view separators, int& number, size_t& digits)
{
    // Text of digits alone gives npos, hence the min.
    digits = std::min(text.find_first_not_of("0123456789"), text.size());
    if (digits == 0 || digits > 4) return false;
    ReadNumber(text.substr(0, digits), number);
    text.remove_prefix(digits);
    if (text.empty()) return true;
    if (separators.find(text[0]) == separators.npos) return false;
    text.remove_prefix(1);
    return true;
}

// Nothing but blanks means midnight. Otherwise hours and minutes are required and seconds
// optional; the digits of a fraction are dropped, so "8:05:09.25" gives 8 h 5 min 9 s.
static bool ReadTimeOfDay(std::string_view text, int64_t& span)
{
    span = 0;
    if (Trimmed(text).empty()) return true;
    text = Trimmed(text);

    int parts[3] = {0, 0, 0};
    size_t digits = 0;
    int count = 0;
    for (; count < 3 && !text.empty(); ++count)
        if (!TakeNumber(text, count < 2 ? ":" : ".", parts[count], digits)) return false;
    text.remove_prefix(std::min(text.find_first_not_of("0123456789"), text.size()));  // of a second
    if (count < 2 || !text.empty() || parts[0] > 23 || parts[1] > 59 || parts[2] > 59) return false;

    span = parts[0] * DateTime::hour + parts[1] * DateTime::minute + parts[2] * DateTime::second;
    return true;
}

bool ReadTime(std::string_view text, DateTime& time)
{
    text = Trimmed(text);
    int year = 0, month = 0, day = 0;
    size_t firstDigits = 0, digits = 0, lastDigits = 0;
    if (!TakeNumber(text, "-/.", year, firstDigits) || !TakeNumber(text, "-/.", month, digits) ||
        !TakeNumber(text, " T", day, lastDigits))
        return false;

    // The numbers were stored in the order year, month, day. A last one of three or four digits
    // must be the year, so 3, 25, 2024 are dealt out anew. 3/25/24 is still read year first and
    // fails for its month 25.
    if (lastDigits > 2) {  // 3/25/2024
        const int written[] = {year, month, day};
        month = written[0], day = written[1], year = written[2];
    } else if (firstDigits <= 2) {
        year += year < 30 ? 2000 : 1900;
    }

    const std::chrono::year_month_day date{std::chrono::year(year), std::chrono::month(unsigned(month)),
                                           std::chrono::day(unsigned(day))};
    int64_t span = 0;
    // ok() refuses days such as 30 February. `time` is written only after this line, which keeps
    // it untouched on failure.
    if (!date.ok() || year < 1 || !ReadTimeOfDay(text, span)) return false;
    time = FromDays(date) + span;
    return true;
}

// Kept as UTC, so that a journey does not change it; the highest bit says so.
static constexpr int64_t localMark = INT64_MIN;

int64_t PackLocal(DateTime local) { return (local.ticks - Offset(UtcNow())) | localMark; }

// Clearing the mark leaves the UTC ticks, to which the offset for that moment is added, so one
// stored number reads differently in another time zone.
DateTime UnpackLocal(int64_t packed)
{
    const DateTime utc{packed & ~localMark};
    return utc + Offset(utc);
}

}  // namespace engine
