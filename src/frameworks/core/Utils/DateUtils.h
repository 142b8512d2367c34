#pragma once

#include <chrono>
#include <cstdint>
#include <string>
#include <string_view>

#include "engine/describe/Describe.h"
#include "engine/scene/SceneEvent.h"

namespace Orvo {

// A date with its time of day, exact to 100 ns. It doesn't know of time zones: most are UTC.
using DateTime = std::chrono::sys_time<std::chrono::duration<int64_t, std::ratio<1, 10'000'000>>>;

// Clock and calendar. Seconds, milliseconds and days count from 1970 on, UTC; weeks begin on Monday.
namespace DateUtils {

inline constexpr std::string_view DaySymbol = "d";
inline constexpr std::string_view HourSymbol = "h";
inline constexpr int TotalSecondsPerDay = 86400;

// Now.
int64_t UtcSecondNow();
int64_t UtcMilisecondNow();
int UtcDayNow();
DateTime UTCNow();  // in whole seconds

// How long something takes, from seconds.
std::string ParseTimeSpanToString(double seconds);   // 02d05h, 05:07:09, 59:59, 60:00
std::string ParseTimeSpanToString2(double seconds);  // the same, but 2d
std::string ParseTimeSpanToHHMMSS(double seconds);   // 26:05:09
std::string ParseTimeSpanToMMSS(double seconds);     // minutes and seconds, hours left out
inline int ParseSecondToMinute(int seconds) {
  return seconds / 60;
}
inline int ParseSecondToHour(int seconds) {
  return seconds / 3600;
}

// Between counts and dates.
int SecondsToUtcDay(int64_t seconds);
DateTime SecondToUtcDate(int64_t second);
DateTime MilisecondToUtcDate(int64_t milliSec);
DateTime HourToUtcDate(int hours);
DateTime DayToUtcDate(int day);
int64_t DateToUtcSecond(DateTime date);

// Dates as texts. Formats are made of yyyy, MM, dd, HH, mm, ss and fff; everything else stands for itself.
std::string DateToString(DateTime date, bool checkNow = false, std::string_view customedFormat = {});
// The year 1 if the text is not exactly of that format.
DateTime ParseStringToDate(std::string_view str, std::string_view format);

// Calendar.
int DayOffset(std::chrono::weekday weekDay);  // Monday 0 to Sunday 6
int ToIso8601Weeknumber(DateTime date);
DateTime StartOfWeek();
DateTime EndOfWeek();  // Sunday, 00:00
int64_t StartOfDay(DateTime date);
int64_t EndOfDay(DateTime date);
double GetSecondTillTomorrow(DateTime now);

// Since the device was switched on.
int64_t ElapsedTime();  // milliseconds
int DayUtcNowFromMiliseconds();

}  // namespace DateUtils

}  // namespace Orvo

// Include this where a record has dates. Their cells read "2024-03-01 18:30:00,250".
template <>
struct engine::TextForm<Orvo::DateTime> {
  static constexpr std::string_view Format = "yyyy-MM-dd HH:mm:ss,fff";

  static bool Read(Orvo::DateTime& value, std::string_view text) {
    value = Orvo::DateUtils::ParseStringToDate(text, Format);
    return value != Orvo::DateUtils::ParseStringToDate("", Format);  // what it gives for no date
  }
  static std::string Write(const Orvo::DateTime& value) {
    return Orvo::DateUtils::DateToString(value, false, Format);
  }
};
