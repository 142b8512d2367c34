/*
 * Fills placeholders such as {0:00} from a list of values, and shortens large numbers with a
 * suffix. TryFormat splits the text and finds each value, ParsePattern reads what follows the
 * colon, and Show writes text, a decimal or a hexadecimal number. Decimals are rounded and padded
 * as strings of digits, not by arithmetic. TryFormat builds its text aside, so a format it refuses
 * leaves the caller's result as it was.
 */
#include "frameworks/core/Utils/Format.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <optional>

#include "engine/base/Math.h"

namespace Orvo {

namespace {

// What stands between the colon and the closing brace.
struct NumberPattern {
  int minWhole = 1;          // digits before the point
  int minDecimals = 0;       // shown even if they are 0
  int maxDecimals = -1;      // -1: as many as the number has
  bool groups = false;       // a comma after each thousand
  bool hexadecimal = false;  // of minWhole digits
};

// Reads placeholder numbers and digit counts. The whole text must be a number from 0 to 99; empty
// text gives none.
std::optional<int> ParseDigits(std::string_view text) {
  int number = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error != std::errc() || end != text.data() + text.size() || number < 0 || number > 99) return {};
  return number;
}

std::optional<NumberPattern> ParsePattern(std::string_view text) {
  NumberPattern pattern;
  if (text.empty()) return pattern;
  if (text[0] == 'X' || text[0] == 'N') {
    // Without a count X means at least one digit and N two decimals.
    std::optional<int> digits = text.size() > 1 ? ParseDigits(text.substr(1)) : text[0] == 'X' ? 1 : 2;
    if (!digits) return {};
    pattern.hexadecimal = text[0] == 'X';
    pattern.groups = text[0] == 'N';
    if (pattern.hexadecimal) {
      pattern.minWhole = *digits;
    } else {
      pattern.minDecimals = pattern.maxDecimals = *digits;
    }
    return pattern;
  }

  // Here the pattern's characters are counted from zero. "#,##0.0#" gives one whole digit, commas,
  // and one to two decimals.
  pattern.minWhole = pattern.maxDecimals = 0;
  bool afterPoint = false;
  for (char c : text) {
    if (c == '.' && !afterPoint) {
      afterPoint = true;
    } else if (c == ',' && !afterPoint) {
      pattern.groups = true;
    } else if (c != '0' && c != '#') {
      return {};
    } else if (afterPoint) {
      ++pattern.maxDecimals;
      // A 0 also makes the places before it required, so ".#0" always shows two decimals.
      if (c == '0') pattern.minDecimals = pattern.maxDecimals;
    } else if (c == '0' || pattern.minWhole > 0) {
      // After the first 0 a # counts as a digit too.
      ++pattern.minWhole;
    }
  }
  return pattern;
}

// The shortest digits that mean this number and no other, without an exponent.
std::string Digits(const FormatValue& value) {
  // Room for the longest fixed form: the largest doubles have 309 digits before the point, and the
  // smallest more than 300 after it.
  char text[400];
  std::to_chars_result end;
  if (value.What == FormatValue::Kind::Integer) {
    end = std::to_chars(text, std::end(text), value.Integer);
  } else if (value.What == FormatValue::Kind::Float) {
    // Narrowed to float first, so that 0.1f gives 0.1 and not 0.10000000149011612.
    end = std::to_chars(text, std::end(text), static_cast<float>(value.Real), std::chars_format::fixed);
  } else {
    end = std::to_chars(text, std::end(text), value.Real, std::chars_format::fixed);
  }
  return std::string(text, end.ptr);
}

// Cuts to that many decimals; a half and more raises the last digit that stays.
void RoundDecimals(std::string& whole, std::string& decimals, std::size_t count) {
  if (decimals.size() <= count) return;
  bool up = decimals[count] >= '5';
  decimals.resize(count);
  // The carry runs leftwards through the decimals and on into the whole part. With two decimals
  // 9.996 turns "99" into "00" and "9" into "0", and the 1 put in front makes it 10.00.
  for (std::string* part : {&decimals, &whole}) {
    for (std::size_t i = part->size(); up && i-- > 0;) {
      up = (*part)[i] == '9';
      (*part)[i] = up ? '0' : static_cast<char>((*part)[i] + 1);
    }
  }
  if (up) whole.insert(0, 1, '1');
}

std::string ShowDecimal(const FormatValue& value, const NumberPattern& pattern) {
  if (value.What != FormatValue::Kind::Integer && !std::isfinite(value.Real)) {
    return std::isnan(value.Real) ? "NaN" : value.Real > 0 ? "Infinity" : "-Infinity";
  }
  std::string whole = Digits(value);
  // The sign is set aside, so rounding goes by size alone: -2.5 without decimals becomes -3.
  bool negative = whole[0] == '-';
  if (negative) whole.erase(0, 1);
  std::string decimals;
  if (std::size_t point = whole.find('.'); point != whole.npos) {
    decimals = whole.substr(point + 1);
    whole.resize(point);
  }
  if (pattern.maxDecimals >= 0) RoundDecimals(whole, decimals, static_cast<std::size_t>(pattern.maxDecimals));
  while (decimals.size() > static_cast<std::size_t>(pattern.minDecimals) && decimals.back() == '0') {
    decimals.pop_back();
  }
  decimals.resize(std::max(decimals.size(), static_cast<std::size_t>(pattern.minDecimals)), '0');

  whole.erase(0, whole.find_first_not_of('0'));  // all of it, if it is 0
  auto minWhole = static_cast<std::size_t>(pattern.minWhole);
  if (whole.size() < minWhole) whole.insert(0, minWhole - whole.size(), '0');
  if (pattern.groups) {
    // Runs after the padding, so added zeros are grouped too: 5 under "0,000" gives 0,005.
    for (std::size_t i = whole.size(); i > 3; i -= 3) whole.insert(i - 3, 1, ',');
  }
  std::string text = decimals.empty() ? whole : whole + "." + decimals;
  // Checked after rounding, so -0.004 with two decimals shows 0.00 without a sign.
  bool isZero = text.find_first_of("123456789") == text.npos;
  return negative && !isZero ? "-" + text : text;
}

bool Show(std::string& result, const FormatValue& value, std::string_view patternText) {
  // Text ignores its pattern, even one that a number would refuse.
  if (value.What == FormatValue::Kind::Text) {
    result += value.Text;
    return true;
  }

  std::optional<NumberPattern> pattern = ParsePattern(patternText);
  if (!pattern) return false;
  if (!pattern->hexadecimal) {
    result += ShowDecimal(value, *pattern);
    return true;
  }

  if (value.What != FormatValue::Kind::Integer) return false;
  auto bits = static_cast<uint64_t>(value.Integer);
  // Drops the extended sign of small types, so a 4-byte -1 gives FFFFFFFF and not sixteen digits.
  if (value.Bytes <= 4) bits &= 0xFFFFFFFF;
  result += fmt::format("{:0{}X}", bits, pattern->minWhole);
  return true;
}

}  // namespace

bool TryFormat(std::string& result, std::string_view format, std::span<const FormatValue> values) {
  std::string text;
  for (std::size_t i = 0; i < format.size(); ++i) {
    char c = format[i];
    if (c != '{' && c != '}') {
      text += c;
      continue;
    }
    // A doubled brace stands for a single one.
    if (i + 1 < format.size() && format[i + 1] == c) {
      text += c;
      ++i;
      continue;
    }

    std::size_t end = format.find('}', i);
    // A closing brace on its own and an opening one that is never closed are both refused.
    if (c == '}' || end == format.npos) return false;
    std::string_view inside = format.substr(i + 1, end - i - 1);
    std::size_t colon = std::min(inside.find(':'), inside.size());
    std::optional<int> index = ParseDigits(inside.substr(0, colon));
    if (!index || static_cast<std::size_t>(*index) >= values.size()) return false;

    std::string_view pattern = colon < inside.size() ? inside.substr(colon + 1) : std::string_view();
    if (!Show(text, values[static_cast<std::size_t>(*index)], pattern)) return false;
    i = end;
  }
  result = std::move(text);
  return true;
}

std::string FormatShort(double value) {
  constexpr std::array Suffixes = {"", "K", "M", "B", "T"};
  // Written as a negation so that NaN, which fails every comparison, also leaves here.
  if (!(std::fabs(value) >= 1000)) return Format("{0:0.##}", value);
  std::size_t divisions = 0;
  auto divide = [&] {
    // Stops at the last suffix, so 1e18 gives 1000000T.
    while (std::fabs(value) >= 1000 && divisions + 1 < Suffixes.size()) {
      value /= 1000;
      ++divisions;
    }
  };
  divide();
  value = engine::RoundAway(value, 2);
  // Rounding can reach 1000 again: 999999 becomes 999.999, then 1000, and this second pass makes
  // it 1M.
  divide();  // 999.999K
  return Format("{0:0.##}", value) + Suffixes[divisions];
}

}  // namespace Orvo
