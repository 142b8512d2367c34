/*
 * Trims, splits, compares and decodes text, parses numbers and finds the closest name for a
 * mistyped one. The parsers for the number types share Parse, which trims, checks the start and
 * demands that the number fills the rest; fractions go on to ReadNumber, which tries a quick way
 * for short ones first. Functions that return a string_view point into what they were given, so
 * that text must outlive the result.
 */
#include "engine/base/Text.h"

#include <algorithm>
#include <cerrno>
#include <charconv>
#include <cstdlib>
#include <numeric>

namespace engine {

namespace {

constexpr bool IsSpace(char c) {
  return c == ' ' || (c >= '\t' && c <= '\r');
}

constexpr bool IsDigit(char c) {
  return c >= '0' && c <= '9';
}

// Gives a number only if it is the whole text apart from outer space: " +12 " gives 12, while
// "12a", "+-5" and "" give nothing.
template <class Number>
std::optional<Number> Parse(std::string_view text) {
  text = Trim(text);
  bool hasSign = !text.empty() && (text[0] == '+' || text[0] == '-');
  std::size_t first = hasSign ? 1 : 0;
  // The reader also takes "inf" and "nan", but no plus sign.
  if (first == text.size() || !(IsDigit(text[first]) || text[first] == '.')) return {};
  if (text[0] == '+') text.remove_prefix(1);

  Number value;
  const char *from = text.data(), *to = from + text.size();
  if constexpr (std::is_floating_point_v<Number>) {
    if (ReadNumber(from, to, value) != to) return {};
  } else {
    auto [end, error] = std::from_chars(from, to, value);
    // An integer too large for its type ends here as well, as does ".5", which passed the check of
    // the first character.
    if (error != std::errc() || end != to) return {};
  }
  return value;
}

}  // namespace

std::string_view Trim(std::string_view text) {
  while (!text.empty() && IsSpace(text.front())) text.remove_prefix(1);
  while (!text.empty() && IsSpace(text.back())) text.remove_suffix(1);
  return text;
}

std::string_view WithoutQuotes(std::string_view text) {
  // The length check keeps a lone quote from counting as both the opening and the closing one.
  bool isQuoted =
      text.size() >= 2 && (text.front() == '"' || text.front() == '\'') && text.back() == text.front();
  return isQuoted ? text.substr(1, text.size() - 2) : text;
}

bool IsBlank(std::string_view text) {
  return Trim(text).empty();
}

bool SameIgnoringCase(std::string_view a, std::string_view b) {
  if (a.size() != b.size()) return false;
  for (std::size_t i = 0; i < a.size(); ++i) {
    if (ToLower(a[i]) != ToLower(b[i])) return false;
  }
  return true;
}

bool AnyCaseLess::operator()(std::string_view a, std::string_view b) const {
  return std::lexicographical_compare(a.begin(), a.end(), b.begin(), b.end(),
                                      [](char x, char y) { return ToLower(x) < ToLower(y); });
}

std::vector<std::string_view> Split(std::string_view text, char separator) {
  std::vector<std::string_view> pieces;
  // Empty pieces are kept: "a,,b" gives "a", "" and "b", and an empty text gives one empty piece.
  for (std::size_t end; (end = text.find(separator)) != text.npos; text.remove_prefix(end + 1)) {
    pieces.push_back(text.substr(0, end));
  }
  pieces.push_back(text);
  return pieces;
}

// Decodes one UTF-8 character and moves `at` behind it; `at` must be inside the text. Broken input
// gives 0xFFFD and moves on by one byte only, so a loop always advances and picks up again at the
// next byte.
uint32_t NextCharacter(std::string_view text, std::size_t& at) {
  auto first = static_cast<uint8_t>(text[at++]);
  if (first < 0x80) return first;
  int more = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : 1;
  // Keeps the lead byte's payload: C3 A9 has one more byte, so the mask is 0x1F and leaves 3; then
  // 3 << 6 | 0x29 is 0xE9.
  uint32_t code = first & (0x3F >> more);
  // Refuses stray continuation bytes, the lead bytes C0 and C1, those beyond Unicode's range, and
  // a sequence cut off by the end of the text.
  if (first < 0xC2 || first > 0xF4 || text.size() - at < static_cast<std::size_t>(more)) return 0xFFFD;
  for (int i = 0; i < more; ++i) {
    auto next = static_cast<uint8_t>(text[at + static_cast<std::size_t>(i)]);
    if ((next & 0xC0) != 0x80) return 0xFFFD;
    code = code << 6 | (next & 0x3F);
  }
  at += static_cast<std::size_t>(more);
  return code;
}

std::optional<int32_t> ParseInt(std::string_view text) {
  return Parse<int32_t>(text);
}
std::optional<int64_t> ParseInt64(std::string_view text) {
  return Parse<int64_t>(text);
}
std::optional<float> ParseFloat(std::string_view text) {
  return Parse<float>(text);
}
std::optional<double> ParseDouble(std::string_view text) {
  return Parse<double>(text);
}

std::size_t AnyCaseHash::operator()(std::string_view text) const {
  uint64_t hash = 14695981039346656037u;  // FNV-1a
  // Folds case with the same ToLower as the comparisons, so that names differing only in case get
  // the same hash.
  for (char c : text) hash = (hash ^ ToLower(c)) * 1099511628211u;
  return hash ^ hash >> 32;
}

// Picks the candidate with the fewest single-letter insertions, deletions and changes, ignoring
// case. On a tie the earlier one stays; if none is close enough, the result is empty.
std::string_view NearestName(std::string_view name, const std::vector<std::string_view>& names) {
  std::string_view best;
  // The distance must be below this: a name of six letters has a limit of 4, so up to three edits
  // pass.
  size_t bestDistance = name.size() / 3 + 2;
  std::vector<size_t> row;
  for (std::string_view candidate : names) {
    row.resize(candidate.size() + 1);
    // row[j] is the distance from the part of `name` read so far to the first j letters of the
    // candidate. Nothing is read yet, so that takes j insertions.
    std::iota(row.begin(), row.end(), size_t{0});
    for (size_t i = 0; i < name.size(); ++i) {
      size_t diagonal = row[0];
      row[0] = i + 1;
      for (size_t j = 0; j < candidate.size(); ++j) {
        size_t change = diagonal + (ToLower(name[i]) == ToLower(candidate[j]) ? 0 : 1);
        // Saves the value of the previous round before it is overwritten; the next column needs it
        // as its diagonal.
        diagonal = row[j + 1];
        row[j + 1] = std::min({change, row[j] + 1, row[j + 1] + 1});
      }
    }

    if (row.back() < bestDistance) {
      bestDistance = row.back();
      best = candidate;
    }
  }
  return best;
}

std::string DidYouMean(std::string_view name, const std::vector<std::string_view>& names) {
  std::string_view nearest = NearestName(name, names);
  // Empty without a near name, so it can be appended to a message either way.
  return nearest.empty() ? std::string() : "; did you mean \"" + std::string(nearest) + "\"?";
}

namespace {

// Most numbers are short, and these are read many times as fast. Eight digits divided by a power of ten that
// a double holds exactly are rounded as the whole text would be, also to a float. Null for all others.
const char* ReadShort(const char* from, const char* to, double& value) {
  constexpr double Tens[] = {1, 1e1, 1e2, 1e3, 1e4, 1e5, 1e6, 1e7, 1e8};
  const char* at = from;
  const bool isNegative = at != to && *at == '-';
  if (isNegative) ++at;

  int digits = 0, afterPoint = 0, all = 0;
  bool hasPoint = false;
  for (; at != to; ++at) {
    if (*at == '.' && !hasPoint) {
      hasPoint = true;
    } else if (*at >= '0' && *at <= '9') {
      // Eight digits keep `all` within an int and `afterPoint` within the table. Leading zeros
      // count too.
      if (++digits > 8) return nullptr;
      all = all * 10 + (*at - '0');
      afterPoint += hasPoint;
    } else {
      break;
    }
  }
  // An exponent is left to the full reader, as is a text without digits.
  if (digits == 0 || (at != to && (*at == 'e' || *at == 'E'))) return nullptr;

  // "12.50" arrives as 1250 with two digits after the point and gives 12.5.
  value = all / Tens[afterPoint];
  // Negated only now, because an int has no negative zero: "-0" becomes -0.0.
  if (isNegative) value = -value;
  return at;
}

template <class Number>
const char* Read(const char* from, const char* to, Number& value) {
  double number = 0;
  if (const char* end = ReadShort(from, to, number)) {
    value = static_cast<Number>(number);
    return end;
  }

#ifdef __cpp_lib_to_chars
  auto [end, error] = std::from_chars(from, to, value);
  return error == std::errc() ? end : from;
#else
  // The program keeps to the locale "C", in which these read points.
  std::string digits(from, std::find_if_not(from, to, [](char c) {
                       return (c >= '0' && c <= '9') || c == '.' || c == '-' || c == '+' || c == 'e' ||
                              c == 'E';
                     }));
  // strtof would take a plus sign, std::from_chars doesn't; both ways must agree.
  if (digits.starts_with('+')) return from;

  char* end = digits.data();
  errno = 0;
  if constexpr (std::is_same_v<Number, float>) {
    value = std::strtof(digits.c_str(), &end);
  } else {
    value = std::strtod(digits.c_str(), &end);
  }
  // Out of range counts as no number, and so does a copy in which nothing could be read.
  return errno == ERANGE ? from : from + (end - digits.data());
#endif
}

}  // namespace

const char* ReadNumber(const char* from, const char* to, float& value) {
  return Read(from, to, value);
}
const char* ReadNumber(const char* from, const char* to, double& value) {
  return Read(from, to, value);
}

}  // namespace engine
