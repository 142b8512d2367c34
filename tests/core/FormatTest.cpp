/*
 * Checks how Format puts values into numbered places: numbers follow the pattern after the colon,
 * texts ignore it, and enumerators appear by name. Invalid format texts must come back unharmed
 * instead of throwing.
 */
#include "frameworks/core/Utils/Format.h"

#include <gtest/gtest.h>

#include "engine/ui/RectTransform.h"

namespace Orvo {
namespace {

TEST(Format, ShowsNumbersByTheirPattern) {
  struct Case {
    std::string_view format;
    double number;
    std::string_view text;
  };
  // Halves round away from zero as the number is written, so 1.005 gives 1.01 although the double
  // lies slightly below. A # drops a digit that isn't needed, a 0 keeps it, and a result rounded
  // to zero loses its minus.
  const Case cases[] = {
      {"{0}", 1500, "1500"},
      {"{0}", 0.1, "0.1"},
      {"{0}", 1e21, "1000000000000000000000"},
      {"{0:00}", 7, "07"},
      {"{0:00}", -7, "-07"},
      {"{0:00}", 123, "123"},
      {"{0:0.##}", 1.5, "1.5"},
      {"{0:0.##}", 2, "2"},
      {"{0:0.##}", 1.005, "1.01"},
      {"{0:0.##}", 0.125, "0.13"},
      {"{0:0.##}", 999.999, "1000"},
      {"{0:0.##}", -0.001, "0"},
      {"{0:0.0}", 9.96, "10.0"},
      {"{0:###,###,##0}", 0, "0"},
      {"{0:###,###,##0}", 999, "999"},
      {"{0:###,###,##0}", 1234567.5, "1,234,568"},
      {"{0:N0}", -12345, "-12,345"},
  };
  for (const Case& c : cases) EXPECT_EQ(Format(c.format, c.number), c.text) << c.format << " " << c.number;
  EXPECT_EQ(Format("{0}", 0.1f), "0.1");  // not 0.10000000149011612
  EXPECT_EQ(Format("{0:X2} {0:X6}", 10), "0A 00000A");
  EXPECT_EQ(Format("{0:X8}", -1), "FFFFFFFF");
  // This number has no positive counterpart in 64 bits, so its sign can't simply be turned.
  EXPECT_EQ(Format("{0}", std::numeric_limits<int64_t>::min()), "-9223372036854775808");
}

TEST(Format, TakesTextsAndEnumerators) {
  // Doubled braces stand for one, so three in a row are a brace and the start of a place.
  EXPECT_EQ(Format("{1}, {0}! {{{0}}}", std::string("you"), "Hey"), "Hey, you! {you}");
  EXPECT_EQ(Format("{0:0.##} more", "5%"), "5% more");  // a pattern says nothing about a text
  EXPECT_EQ(Format("{0}/{1}", engine::AnchorCorner::LowerLeft, static_cast<engine::AnchorCorner>(99)),
            "LowerLeft/99");
}

TEST(Format, ReportsInvalidFormatTexts) {
  for (std::string_view format :
       {"{", "}", "{0", "a } b", "{}", "{x}", "{-1}", "{1}", "{0:abc}", "{0:0.0.0}"}) {
    std::string text = "untouched";
    const FormatValue values[] = {5};
    // TryFormat leaves its target alone on failure, while Format returns the format text itself.
    EXPECT_FALSE(TryFormat(text, format, values)) << format;
    EXPECT_EQ(text, "untouched");
    EXPECT_EQ(Format(format, 5), format);
  }
}

}  // namespace
}  // namespace Orvo
