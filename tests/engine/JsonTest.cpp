/*
 * Writes described structs as JSON and reads them back, then feeds the reader short forms, unknown
 * members and broken texts. Purse has a member of many of the kinds that can be read, nested and
 * in containers, and the tests share it. A reader returns false and fills the error string when it
 * refuses a text, which is why the error is printed with the checks.
 */
#include "engine/data/Json.h"

#include <gtest/gtest.h>

#include <cmath>
#include <cstring>
#include <limits>

namespace engine_tests {

// The gaps are needed: 3 and 7 can't be mistaken for positions in the list, and 3 joined with 4
// gives 7.
enum class Metal { None, Tin = 3, Gold = 7 };

struct Coin {
  int Count = 1;
  Metal Kind = Metal::Tin;
  DESCRIBED(Coin)
};
DESCRIBE(Coin) {
  FIELDS(Count, Kind);
}

struct Purse {
  int Version = 0;
  int64_t Ticks = 0;
  uint32_t Mask = 0;
  float Weight = 0;
  double Amount = 0;
  bool IsOpen = false;
  std::string Owner = "nobody";
  engine::Color Tint;
  engine::Vector2 Place;
  std::vector<std::optional<Coin>> Coins;
  std::map<Metal, double> Prices;
  // Starts with an entry, so that a test can tell a map that was left alone from one that was
  // replaced.
  std::map<std::string, Coin> ByName{{"first", {}}};
  std::map<int, std::string> Notes;
  std::shared_ptr<Purse> Inner;
  DESCRIBED(Purse)
};
DESCRIBE(Purse) {
  FIELDS(Version, Ticks, Mask, Weight, Amount, IsOpen, Owner, Tint, Place, Coins, Prices, ByName, Notes,
         Inner);
}

using engine::FromJson;
using engine::ToJson;

TEST(Json, EverythingReadsBackAsItWas) {
  Purse purse;
  purse.Version = std::numeric_limits<int>::min();
  // Far above 2^53, so a way through a double would lose its last digits.
  purse.Ticks = std::numeric_limits<int64_t>::max();
  purse.Mask = ~0u;
  purse.Weight = 0.1f;
  // 0.30000000000000004, which needs all of its 17 digits to come back the same.
  purse.Amount = 0.1 + 0.2;
  purse.Owner = "tab\t \"quoted\" \xC3\xA9 \x01 </script>";
  // No enumerator has the value 99, so it can survive only as a number.
  purse.Coins = {Coin{5, Metal::Gold}, std::nullopt, Coin{0, static_cast<Metal>(99)}};
  purse.Prices = {{Metal::None, std::numeric_limits<double>::infinity()}, {Metal::Gold, 5e-324}};
  purse.Notes = {{-3, "below"}, {12, ""}};
  purse.Inner = std::make_shared<Purse>();
  // NaN isn't equal to itself, so it is checked with isnan, and the whole by comparing the two
  // texts.
  purse.Inner->Weight = std::numeric_limits<float>::quiet_NaN();

  std::string text = ToJson(purse), error;
  Purse read;
  ASSERT_TRUE(FromJson(read, text, error)) << error;
  EXPECT_EQ(ToJson(read), text);
  EXPECT_EQ(read.Ticks, purse.Ticks);
  EXPECT_EQ(read.Amount, purse.Amount);
  EXPECT_EQ(read.Owner, purse.Owner);
  EXPECT_EQ(read.Prices, purse.Prices);
  EXPECT_EQ(read.Coins.size(), 3u);
  EXPECT_FALSE(read.Coins[1]);
  EXPECT_TRUE(std::isnan(read.Inner->Weight));
  EXPECT_NE(text.find(R"("Weight":0.1,)"), std::string::npos) << "floats are written as short as they are";
}

TEST(Json, FloatsSurviveExactly) {
  uint32_t bits = 1;
  for (int i = 0; i < 200000; ++i) {
    // Steps through bit patterns without a repeat: with an odd addend and a factor that is 1 more
    // than a multiple of 4, the sequence returns to its start only after 2^32 steps. Tiny, huge
    // and negative floats all turn up.
    bits = bits * 1664525u + 1013904223u;
    float number, read = 0;
    std::memcpy(&number, &bits, sizeof number);
    // Infinity and NaN are left to the test above; NaN would fail the comparison even if read
    // correctly.
    if (!std::isfinite(number)) continue;
    std::string error;
    ASSERT_TRUE(FromJson(read, ToJson(number), error)) << error;
    ASSERT_EQ(read, number);
  }
}

TEST(Json, WhatIsAbsentStaysAndWhatIsUnknownIsIgnored) {
  Purse purse;
  std::string error;
  ASSERT_TRUE(
      FromJson(purse, R"({"Amount": 3, "Later": [1, {"x": null}], "Owner": null, "Version": null})", error));
  EXPECT_EQ(purse.Amount, 3);
  // Null gives the empty value of the type, not the "nobody" a new purse starts with.
  EXPECT_EQ(purse.Owner, "");
  EXPECT_EQ(purse.ByName.size(), 1u);
  ASSERT_TRUE(FromJson(purse, R"({"ByName": {"a": {"Count": 2}, "b": null}})", error));
  EXPECT_EQ(purse.ByName.size(), 2u) << "a map is replaced, not added to";
  // For a struct, null gives one with its own defaults, so Count is 1 and not 0. The size is
  // checked first, since the brackets would add a missing "b".
  EXPECT_EQ(purse.ByName["b"].Count, 1);
}

TEST(Json, EnumeratorsComeByNameOrNumber) {
  std::string error;
  for (const char* text : {"\"Gold\"", "\"gold\"", "7", "\"7\"", "7.0"}) {
    Metal metal = Metal::None;
    EXPECT_TRUE(FromJson(metal, text, error)) << text << ": " << error;
    EXPECT_EQ(metal, Metal::Gold) << text;
  }
  Metal alloy = Metal::None;
  // Tin is 3, and 3 | 4 is 7, the value of Gold.
  ASSERT_TRUE(FromJson(alloy, "\"Tin|4\"", error)) << "flags add up";
  EXPECT_EQ(alloy, Metal::Gold);
  std::map<Metal, int> byMetal;
  ASSERT_TRUE(FromJson(byMetal, R"({"Tin": 1, "7": 2})", error)) << error;
  EXPECT_EQ(byMetal, (std::map<Metal, int>{{Metal::Tin, 1}, {Metal::Gold, 2}}));
}

TEST(Json, WrongTextsAreRefusedWithTheirPlace) {
  struct Case {
    std::string text, reason;
  };
  // One level more than the reader accepts.
  std::string deep = std::string(101, '[') + std::string(101, ']');
  // The reason has to be a part of the error, not the whole. Texts that aren't JSON are reported
  // by line, values that don't fit by their path, as in Coins[1].Kind. 2147483648 is one more than
  // an int holds, and 1e300 is a fine double but no float. Types are spelled with their namespace,
  // so renaming engine_tests changes what is expected here.
  for (const Case& c : std::vector<Case>{
           {"", "line 1"},
           {"{\"Version\": 1,\n \"Ticks\": }", "line 2"},
           {"{} {}", "line 1"},
           {"[1]x", "line 1"},
           {"{\"Owner\": \"\xFF\"}", "UTF-8"},
           {"{\"Amount\": 1e999}", "number overflow"},
           {deep, "nested deeper than 100 levels"},
           {"7", "expected the members of engine_tests.Purse"},
           {R"({"Version": 2147483648})", "Version: 2147483648 is not a whole number"},
           {R"({"Version": 1.5})", "Version: 1.5 is not a whole number"},
           {R"({"Mask": -1})", "Mask: -1 is not a whole number"},
           {R"({"Weight": 1e300})", "Weight: 1e+300 is not a number"},
           {R"({"IsOpen": 1})", "IsOpen: expected true or false"},
           {R"({"Coins": [null, {"Kind": "Silver"}]})",
            "Coins[1].Kind: engine_tests.Metal has no \"Silver\""},
           {R"({"ByName": {"x": 5}})", "ByName.x: expected the members"},
           {R"({"Notes": {"x": ""}})", "Notes: \"x\" can't be read as int"},
           {R"({"Place": [1, 2, 3]})", "Place: more than 2 values"},
       }) {
    Purse purse;
    std::string error;
    EXPECT_FALSE(FromJson(purse, c.text, error)) << c.text;
    EXPECT_NE(error.find(c.reason), std::string::npos) << c.text << "\n" << error;
  }
}

TEST(Json, ShortFormsOfRecords) {
  Purse purse;
  std::string error;
  ASSERT_TRUE(FromJson(purse, R"({ // a comment
    "Place": [3, 4], "Tint": "#FF000080" })",
                       error))
      << error;
  EXPECT_EQ(purse.Place, (engine::Vector2{3, 4}));
  EXPECT_EQ(purse.Tint.r, 1);
  EXPECT_EQ(purse.Tint.g, 0);
  // The byte C3 opens a character of two bytes, and the second is missing. The reader refuses such
  // bytes, so the writer may not pass them on as they are.
  std::string broken = ToJson(std::string("cut \xC3"));
  std::string text;
  EXPECT_TRUE(FromJson(text, broken, error)) << "what is written can always be read: " << error;
}

}  // namespace engine_tests
