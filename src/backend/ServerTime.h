#pragma once
#include <cstdint>
#include <string>
#include <string_view>

// The backend's clock: Unix seconds, UTC. Days start at 00:00, weeks on Monday, as the client counts them.
namespace MyGame::Backend {

using Time = int64_t;

constexpr Time minute = 60;
constexpr Time hour = 60 * minute;
constexpr Time day = 24 * hour;

Time Now();  // by the wall clock

inline int64_t DayOf(Time time) { return time / Backend::day; }  // days since 1970
int64_t MondayOf(int64_t day);                                   // of the week that holds this day
int WeekdayOf(Time time);                                        // Sunday 0
inline Time StartOf(int64_t day) { return day * Backend::day; }

std::string SlashTime(Time time);      // "2030/01/07 08:00:00", the form of nearly every reply
std::string DashTime(Time time);       // "2030-01-07 08:00:00"
Time ReadTime(std::string_view text);  // either form; 0 for anything else

}  // namespace MyGame::Backend
