/*
 * Checks how DateUtils turns seconds, dates and texts into one another, mostly at the edges:
 * limits between units, leap days, the turn of a year and numbers beyond 32 bits. Tests that
 * depend on the present call SetNow, which stops the engine's UTC clock at a chosen moment until
 * TearDown takes that source away.
 */
#include "frameworks/core/Utils/DateUtils.h"

#include <gtest/gtest.h>

#include "engine/time/Time.h"

namespace Orvo {
namespace {

using namespace std::chrono;

DateTime Date(int y, unsigned m, unsigned d) {
  return sys_days(year(y) / month(m) / day(d));
}

struct DateUtilsTest : testing::Test {
  void SetNow(DateTime now) {
    double seconds = duration<double>(now.time_since_epoch()).count();
    // Captured by value, since the source is called long after SetNow has returned.
    engine::Time::SetUtcSource([seconds] { return seconds; });
  }
  void TearDown() override { engine::Time::SetUtcSource({}); }
};

TEST_F(DateUtilsTest, WritesTimeSpans) {
  constexpr double Hour = 3600, Day = 86400;
  struct Case {
    double seconds;
    std::string_view text, shortText;
  };
  // Fractions are cut off, not rounded. Exactly one hour still shows as 60 minutes and exactly one
  // day as 24 hours; beyond a day the long form gives days and hours, the short one days alone.
  const Case cases[] = {
      {0, "00:00", "00:00"},
      {90, "01:30", "01:30"},
      {3599.9, "59:59", "59:59"},
      {Hour, "60:00", "60:00"},
      {3 * Hour + 245, "03:04:05", "03:04:05"},
      {Day, "24:00:00", "24:00:00"},
      {2 * Day + 3 * Hour, "02d03h", "2d"},
  };
  for (const Case& c : cases) {
    EXPECT_EQ(DateUtils::ParseTimeSpanToString(c.seconds), c.text);
    EXPECT_EQ(DateUtils::ParseTimeSpanToString2(c.seconds), c.shortText);
  }
  EXPECT_EQ(DateUtils::ParseTimeSpanToHHMMSS(26 * Hour + 309), "26:05:09");
  // Whole hours are dropped: of 3723 seconds 123 remain, which is 02:03.
  EXPECT_EQ(DateUtils::ParseTimeSpanToMMSS(Hour + 123), "02:03");
}

TEST_F(DateUtilsTest, CountsFrom1970) {
  EXPECT_EQ(DateUtils::SecondsToUtcDay(86399), 0);
  EXPECT_EQ(DateUtils::SecondsToUtcDay(86400), 1);
  // The second before 1970 counts as day 0, not -1.
  EXPECT_EQ(DateUtils::SecondsToUtcDay(-1), 0);
  EXPECT_EQ(DateUtils::DateToUtcSecond(Date(1970, 1, 2)), 86400);
  EXPECT_EQ(DateUtils::SecondToUtcDate(0), Date(1970, 1, 1));
  EXPECT_EQ(DateUtils::EndOfDay(Date(1970, 1, 1) + hours(5)), 86399);
  SetNow(Date(2040, 1, 1) + milliseconds(1500));  // beyond 32-bit seconds
  // The clock stands 1.5 seconds past midnight: seconds lose the half, milliseconds keep it.
  EXPECT_EQ(DateUtils::UtcSecondNow(), 2208988801);
  EXPECT_EQ(DateUtils::UtcMilisecondNow(), 2208988801500);
  EXPECT_EQ(DateUtils::UtcDayNow(), 25567);
}

TEST_F(DateUtilsTest, KnowsTheCalendar) {
  // 3 January 2021 is a Sunday and still belongs to the last week of 2020; week 1 begins on the
  // Monday after.
  EXPECT_EQ(DateUtils::ToIso8601Weeknumber(Date(2021, 1, 3)), 53);
  EXPECT_EQ(DateUtils::ToIso8601Weeknumber(Date(2021, 1, 4)), 1);
  // Days since Monday, so from a Sunday the week's start lies six days back, here in the old year.
  EXPECT_EQ(DateUtils::DayOffset(Sunday), 6);
  SetNow(Date(2021, 1, 3) + hours(23));
  EXPECT_EQ(DateUtils::StartOfWeek(), Date(2020, 12, 28));
  EXPECT_EQ(DateUtils::EndOfWeek(), Date(2021, 1, 3));
  EXPECT_EQ(DateUtils::GetSecondTillTomorrow(Date(2021, 1, 3) + hours(23) + milliseconds(500)), 3599.5);
}

TEST_F(DateUtilsTest, WritesAndReadsDates) {
  DateTime date = Date(2024, 3, 1) + hours(18) + minutes(30) + milliseconds(250);
  EXPECT_EQ(DateUtils::DateToString(date), "03/01/2024 18:30");
  EXPECT_EQ(DateUtils::DateToString(date, false, "yyyy-MM-dd HH:mm:ss,fff"), "2024-03-01 18:30:00,250");
  EXPECT_EQ(DateUtils::ParseStringToDate("2024-03-01 18:30:00,250", "yyyy-MM-dd HH:mm:ss,fff"), date);
  // What can't be read gives the first day of year 1 rather than an exception, even for a single
  // blank at the end.
  for (std::string_view wrong : {"", "2024-13-01", "2023-02-29", "2024-03-0x", "2024-03-01 "}) {
    EXPECT_EQ(DateUtils::ParseStringToDate(wrong, "yyyy-MM-dd"), Date(1, 1, 1)) << wrong;
  }
  setenv("TZ", "XST-9", 1);  // nine hours ahead of UTC
  tzset();
  // 20:00 UTC on 29 February is 05:00 on 1 March in this zone. The date therefore falls on the
  // local today and is shown by its time alone, which is not shifted.
  SetNow(Date(2024, 2, 29) + hours(20));
  EXPECT_EQ(DateUtils::DateToString(date, true), "18:30");
  unsetenv("TZ");
  tzset();
}

}  // namespace
}  // namespace Orvo
