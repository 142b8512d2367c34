#pragma once

#include <chrono>
#include <cstdint>
#include <string>
#include <string_view>

namespace Orvo {

// A date with its time of day, exact to 100 ns. It doesn't know of time zones: most are UTC.
using DateTime = std::chrono::sys_time<std::chrono::duration<int64_t, std::ratio<1, 10'000'000>>>;

// Clock and calendar. Seconds, milliseconds and days count from 1970 on, UTC; weeks begin on Monday.
class DateUtils {
public:
  static constexpr std::string_view DaySymbol = "d";
  static constexpr std::string_view HourSymbol = "h";
  static constexpr int TotalSecondsPerDay = 86400;

  // Now.
  static int64_t UtcSecondNow();
  static int64_t UtcMilisecondNow();
  static int UtcDayNow();
  static DateTime UTCNow();  // in whole seconds

  // How long something takes, from seconds.
  static std::string ParseTimeSpanToString(double seconds);   // 02d05h, 05:07:09, 59:59, 60:00
  static std::string ParseTimeSpanToString2(double seconds);  // the same, but 2d
  static std::string ParseTimeSpanToHHMMSS(double seconds);   // 26:05:09
  static std::string ParseTimeSpanToMMSS(double seconds);     // minutes and seconds, hours left out
  static int ParseSecondToMinute(int seconds) { return seconds / 60; }
  static int ParseSecondToHour(int seconds) { return seconds / 3600; }

  // Between counts and dates.
  static int SecondsToUtcDay(int64_t seconds);
  static DateTime SecondToUtcDate(int64_t second);
  static DateTime MilisecondToUtcDate(int64_t milliSec);
  static DateTime HourToUtcDate(int hours);
  static DateTime DayToUtcDate(int day);
  static int64_t DateToUtcSecond(DateTime date);

  // Dates as texts. Formats are made of yyyy, MM, dd, HH, mm, ss and fff; everything else stands for itself.
  static std::string DateToString(DateTime date, bool checkNow = false, std::string_view customedFormat = {});
  // The year 1 if the text is not exactly of that format.
  static DateTime ParseStringToDate(std::string_view str, std::string_view format);

  // Calendar.
  static int DayOffset(std::chrono::weekday weekDay);  // Monday 0 to Sunday 6
  static int ToIso8601Weeknumber(DateTime date);
  static DateTime StartOfWeek();
  static DateTime EndOfWeek();  // Sunday, 00:00
  static int64_t StartOfDay(DateTime date);
  static int64_t EndOfDay(DateTime date);
  static double GetSecondTillTomorrow(DateTime now);

  // Since the device was switched on.
  static int64_t ElapsedTime();  // milliseconds
  static int DayUtcNowFromMiliseconds();
};

}  // namespace Orvo
