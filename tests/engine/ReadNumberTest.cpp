/*
 * Holds ReadNumber against std::from_chars, as float and as double, on hand-picked texts and on
 * 200,000 generated ones. Both the number of characters read and the bits of the value must agree.
 */
#include <gtest/gtest.h>

#include <charconv>
#include <cstring>
#include <random>

#include "engine/base/Text.h"

namespace engine {
namespace {

// The same value and the same end, to the bit.
template <class Number>
void ExpectTheStandardsAnswer(const std::string& text) {
  Number wanted = 0, found = 0;
  const char *from = text.data(), *to = from + text.size();
  auto [end, error] = std::from_chars(from, to, wanted);
  // A failed read has to hand back the start, hence 0: "1e99" is out of range for a float, yet is
  // read whole as a double.
  EXPECT_EQ(ReadNumber(from, to, found) - from, error == std::errc() ? end - from : 0) << text;
  if (error == std::errc()) EXPECT_EQ(std::memcmp(&found, &wanted, sizeof(Number)), 0) << text;
}

TEST(ReadNumberTest, IsAsExactAsTheStandardLibrary) {
  for (const char* text :
       {"",          "-",          ".",           "-.",       "+1",   "0",    "-0",   "5.",
        ".5",        "-.25",       "1.2.3",       "7e2",      "7e",   "1E-3", "12px", "99999999",
        "123456789", "0.12345678", "0.000000001", "16777217", "1e99", "x"}) {
    ExpectTheStandardsAnswer<float>(text);
    ExpectTheStandardsAnswer<double>(text);
  }

  std::mt19937 random(1);
  for (int i = 0; i < 200'000; ++i) {
    // At most eight digits on odd turns and five on even ones; the point may land before the first
    // or after the last.
    std::string text = std::to_string(random() % (i % 2 ? 100'000'000 : 100'000));
    text.insert(random() % (text.size() + 1), ".");
    ExpectTheStandardsAnswer<float>(text);
    ExpectTheStandardsAnswer<double>(text);
  }
}

}  // namespace
}  // namespace engine
