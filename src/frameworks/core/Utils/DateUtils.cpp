/*
 * Converts between counts since 1970 and dates, writes time spans and dates as text, parses dates,
 * and finds the bounds of days and weeks. DateToString and ParseStringToDate both walk a format
 * from left to right with the same table of parts, so they agree on letters and widths. The
 * calendar functions work on whole days got by rounding down. Current dates come from the engine's
 * UTC clock, while ElapsedTime counts from the start of the device.
 */
#include "frameworks/core/Utils/DateUtils.h"

#include <fmt/format.h>

#include <ctime>

#include "engine/app/Device.h"
#include "engine/base/Math.h"
#include "engine/time/Time.h"
#include "frameworks/core/Utils/Format.h"

namespace Orvo {

using namespace std::chrono;

namespace {

// Parts of a date that a format names, each with a fixed number of digits.
struct DateParts {
  // Parsing keeps these values for parts that the format leaves out, so "18:30" read as "HH:mm" is
  // that time on the first day of year 1.
  int year = 1, month = 1, day = 1, hour = 0, minute = 0, second = 0, millisecond = 0;

  struct Part {
    std::string_view Letters;
    int DateParts::* Value;
  };
  // Case matters: MM is the month, mm the minute.
  static constexpr Part All[] = {{"yyyy", &DateParts::year},      {"MM", &DateParts::month},
                                 {"dd", &DateParts::day},         {"HH", &DateParts::hour},
                                 {"mm", &DateParts::minute},      {"ss", &DateParts::second},
                                 {"fff", &DateParts::millisecond}};
  // Looks only at the beginning of the format; null means that a plain character stands there.
  static const Part* At(std::string_view format) {
    for (const Part& part : All) {
      if (format.starts_with(part.Letters)) return &part;
    }
    return nullptr;
  }
};

year_month_day Calendar(DateTime date) {
  return year_month_day(floor<days>(date));
}

DateTime LocalNow() {
  std::time_t now = DateUtils::UtcSecondNow();
  std::tm local{};
  localtime_r(&now, &local);
  // Adds the zone's offset to the count, so the calendar parts read as local time. Two hours east
  // of UTC, 12:00 UTC becomes 14:00.
  return DateTime(seconds(now + local.tm_gmtoff));
}

struct Span {
  // The total must stay first, because the other members are computed from it in this order. Hours
  // don't wrap at a day: 93909 seconds give 26, 5 and 9.
  int64_t total, hours, minutes, seconds;
  explicit Span(double span)
      : total(engine::ToInt64(span)), hours(total / 3600), minutes(total / 60 % 60), seconds(total % 60) {}
};

// Up to a day; longer spans are shown by their days.
std::string ClockText(const Span& span, double seconds) {
  // Exactly 3600 seconds still take the short form and give 60:00; 3601 give 01:00:01.
  if (seconds > 3600) return Format("{0:00}:{1:00}:{2:00}", span.hours, span.minutes, span.seconds);
  return Format("{0:00}:{1:00}", span.total / 60, span.seconds);
}

}  // namespace

int64_t DateUtils::UtcSecondNow() {
  return engine::ToInt64(engine::Time::UtcSeconds());
}
int64_t DateUtils::UtcMilisecondNow() {
  // Multiplied before the conversion to a whole number, or the milliseconds would be lost.
  return engine::ToInt64(engine::Time::UtcSeconds() * 1000);
}
int DateUtils::UtcDayNow() {
  return SecondsToUtcDay(UtcSecondNow());
}
DateTime DateUtils::UTCNow() {
  return SecondToUtcDate(UtcSecondNow());
}

std::string DateUtils::ParseTimeSpanToString(double seconds) {
  Span span(seconds);
  // A full day still shows as a clock, 24:00:00. Beyond it minutes and seconds are dropped: 93909
  // seconds give 01d02h.
  if (seconds <= TotalSecondsPerDay) return ClockText(span, seconds);
  return Format("{0:00}{2}{1:00}{3}", span.hours / 24, span.hours % 24, DaySymbol, HourSymbol);
}
std::string DateUtils::ParseTimeSpanToString2(double seconds) {
  Span span(seconds);
  if (seconds <= TotalSecondsPerDay) return ClockText(span, seconds);
  return Format("{0}{1}", span.hours / 24, DaySymbol);
}
std::string DateUtils::ParseTimeSpanToHHMMSS(double seconds) {
  Span span(seconds);
  return Format("{0:00}:{1:00}:{2:00}", span.hours, span.minutes, span.seconds);
}
std::string DateUtils::ParseTimeSpanToMMSS(double seconds) {
  Span span(seconds);
  return Format("{0:00}:{1:00}", span.minutes, span.seconds);
}

int DateUtils::SecondsToUtcDay(int64_t seconds) {
  return static_cast<int>(seconds / TotalSecondsPerDay);
}
DateTime DateUtils::SecondToUtcDate(int64_t second) {
  return DateTime(seconds(second));
}
DateTime DateUtils::MilisecondToUtcDate(int64_t milliSec) {
  return DateTime(milliseconds(milliSec));
}
DateTime DateUtils::HourToUtcDate(int hour) {
  return DateTime(hours(hour));
}
DateTime DateUtils::DayToUtcDate(int day) {
  return DateTime(days(day));
}
int64_t DateUtils::DateToUtcSecond(DateTime date) {
  return duration_cast<seconds>(date.time_since_epoch()).count();
}

std::string DateUtils::DateToString(DateTime date, bool checkNow, std::string_view customedFormat) {
  std::string_view format = customedFormat.empty() ? "MM/dd/yyyy HH:mm" : customedFormat;
  // The day is compared with the local one, so with checkNow the date is taken as local time. The
  // short form also replaces a custom format.
  if (checkNow && floor<days>(date) == floor<days>(LocalNow())) format = "HH:mm";

  year_month_day calendar = Calendar(date);
  // Finer fractions are cut off, not rounded, so the time can't spill over into the next day.
  hh_mm_ss time(floor<milliseconds>(date - floor<days>(date)));
  DateParts parts{static_cast<int>(calendar.year()),
                  static_cast<int>(static_cast<unsigned>(calendar.month())),
                  static_cast<int>(static_cast<unsigned>(calendar.day())),
                  static_cast<int>(time.hours().count()),
                  static_cast<int>(time.minutes().count()),
                  static_cast<int>(time.seconds().count()),
                  static_cast<int>(time.subseconds().count())};
  std::string text;
  while (!format.empty()) {
    const DateParts::Part* part = DateParts::At(format);
    if (part) {
      // The number of letters is the width: month 3 under MM gives 03.
      text += fmt::format("{:0{}}", parts.*part->Value, part->Letters.size());
    } else {
      text += format[0];
    }
    format.remove_prefix(part ? part->Letters.size() : 1);
  }
  return text;
}

DateTime DateUtils::ParseStringToDate(std::string_view str, std::string_view format) {
  const DateTime none = sys_days(year(1) / 1 / 1);
  // Each part is as wide as its letters, so a fitting text is as long as its format. One index
  // then serves both, and reading the text at that index stays in range.
  if (str.size() != format.size()) return none;
  DateParts parts;
  for (size_t i = 0; i < format.size();) {
    const DateParts::Part* part = DateParts::At(format.substr(i));
    if (!part) {
      if (str[i] != format[i]) return none;
      ++i;
      continue;
    }

    int value = 0;
    for (char c : str.substr(i, part->Letters.size())) {
      if (c < '0' || c > '9') return none;
      value = value * 10 + (c - '0');
    }
    parts.*part->Value = value;
    i += part->Letters.size();
  }

  year_month_day day(year(parts.year), month(static_cast<unsigned>(parts.month)),
                     std::chrono::day(static_cast<unsigned>(parts.day)));
  // A day must exist in its month and year, so 2023-02-29 is refused. Hours, minutes and seconds
  // need their own check, since the sum below would simply carry 25 hours into the next day.
  if (!day.ok() || parts.year == 0 || parts.hour > 23 || parts.minute > 59 || parts.second > 59) return none;
  return sys_days(day) + hours(parts.hour) + minutes(parts.minute) + seconds(parts.second) +
         milliseconds(parts.millisecond);
}

int DateUtils::DayOffset(weekday weekDay) {
  return static_cast<int>(weekDay.iso_encoding()) - 1;
}
int DateUtils::ToIso8601Weeknumber(DateTime date) {
  // A week belongs to the year that has its Thursday.
  sys_days day = floor<days>(date);
  // Goes to the Thursday of the same week, forward from Monday and back from Sunday. Saturday
  // 2022-01-01 leads to 2021-12-30, which is 363 days after its new year, and 363 / 7 + 1 gives
  // week 52.
  sys_days thursday = day + days(3 - DayOffset(weekday(day)));
  sys_days newYear(Calendar(thursday).year() / 1 / 1);
  return static_cast<int>((thursday - newYear).count()) / 7 + 1;
}
DateTime DateUtils::StartOfWeek() {
  sys_days today = floor<days>(UTCNow());
  return today - days(DayOffset(weekday(today)));
}
DateTime DateUtils::EndOfWeek() {
  return StartOfWeek() + days(6);
}
int64_t DateUtils::StartOfDay(DateTime date) {
  return DateToUtcSecond(floor<days>(date));
}
int64_t DateUtils::EndOfDay(DateTime date) {
  // The last second that still belongs to the day, so a range up to it includes its end.
  return StartOfDay(date) + TotalSecondsPerDay - 1;
}
double DateUtils::GetSecondTillTomorrow(DateTime now) {
  // At midnight sharp this is a whole day, 86400, not 0.
  return duration<double>(floor<days>(now) + days(1) - now).count();
}

int64_t DateUtils::ElapsedTime() {
  return engine::ToInt64(engine::Device::SecondsSinceBoot() * 1000);
}
int DateUtils::DayUtcNowFromMiliseconds() {
  // Full days since the device started, so the number can't be compared with UtcDayNow.
  return SecondsToUtcDay(ElapsedTime() / 1000);
}

}  // namespace Orvo
