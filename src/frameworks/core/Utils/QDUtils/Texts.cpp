/*
 * Turns delimited strings into lists and maps, and durations and long texts into short display
 * strings. The number parsers skip a piece they cannot read, so the caller gets fewer entries and
 * no error. Cropping and reversing go through UTF-16 and count in its units, not in bytes.
 */
#include "frameworks/core/Utils/QDUtils/Texts.h"

#include <fmt/format.h>

#include <algorithm>
#include <clocale>
#include <locale>
#include <optional>

#include "engine/base/Text.h"
#include "frameworks/core/Utils/Format.h"
#include "frameworks/core/Utils/Utf16.h"

namespace Orvo::QDUtils {

// The first call governs C functions such as printf, the second the C++ streams created
// afterwards.
void InitSystemCulture() {
  std::setlocale(LC_ALL, "C");
  std::locale::global(std::locale::classic());
}

// Cells ----------------------------------------------------------------------------------------------------

namespace {

// "1_5;2_7;3" gives 1: 5 and 2: 7, since a piece needs exactly two parts that both parse. A
// repeated key keeps its last value.
template <class Value>
std::map<int, Value> ParseMap(std::string_view text, std::optional<Value> (*parse)(std::string_view)) {
  std::map<int, Value> result;
  for (std::string_view piece : engine::Split(text, ';')) {
    std::vector<std::string_view> parts = engine::Split(piece, '_');
    if (parts.size() != 2) continue;
    std::optional<int> key = engine::ParseInt(parts[0]);
    std::optional<Value> value = parse(parts[1]);
    if (key && value) result[*key] = *value;
  }
  return result;
}

}  // namespace

std::vector<std::string> ParseStringToList(std::string_view str, char splitChar) {
  std::vector<std::string> pieces;
  for (std::string_view piece : engine::Split(str, splitChar)) {
    if (!piece.empty()) pieces.emplace_back(piece);
  }
  return pieces;
}

std::vector<int> ParseStringToListInt(std::string_view str, char splitChar) {
  std::vector<int> numbers;
  for (std::string_view piece : engine::Split(str, splitChar)) {
    if (std::optional<int> number = engine::ParseInt(piece)) numbers.push_back(*number);
  }
  return numbers;
}

std::map<int, int> ParseStringToDicInt(std::string_view str) {
  return ParseMap<int>(str, engine::ParseInt);
}
std::map<int, float> ParseStringToDicInt_Float(std::string_view str) {
  return ParseMap<float>(str, engine::ParseFloat);
}

std::map<int, std::string> ParseRewardPerTurn(std::string_view data) {
  std::map<int, std::string> result;
  if (data.empty()) return result;
  for (std::string_view piece : engine::Split(data, '|')) {
    // The size before the insertion is the next key, so "a|b" gives 0: a and 1: b.
    result.emplace(static_cast<int>(result.size()), piece);
  }
  return result;
}

// Short texts ----------------------------------------------------------------------------------------------

std::string SecondsToHMS(int total, int format) {
  // 3725 splits into 1, 2 and 5: "01:02:05" in format 0, "1h 2m 5s " with its trailing space in
  // format 1. There, 0 seconds give an empty text.
  int hours = total / 3600, minutes = total % 3600 / 60, seconds = total % 60;
  if (format == 0) {
    std::string text = Format("{0:00}:{1:00}", minutes, seconds);
    return total >= 3600 ? Format("{0:00}:{1}", hours, text) : text;
  }
  if (format != 1) return "";
  std::string text;
  if (total >= 3600) text += Format("{0}h ", hours);
  if (minutes > 0) text += Format("{0}m ", minutes);
  if (seconds > 0) text += Format("{0}s ", seconds);
  return text;
}

// 1505 gives "1d 1h 5m ". Minutes are written even when 0, so the text is not empty; a composite
// gets days, hours and minutes as arguments 0, 1 and 2.
std::string MinutesToDHM(int total, std::string_view composite) {
  int days = total / 1440, hours = total % 1440 / 60, minutes = total % 60;
  if (!composite.empty()) return Format(composite, days, hours, minutes);
  std::string text;
  if (total >= 1440) text += Format("{0}d ", days);
  if (hours > 0) text += Format("{0}h ", hours);
  return text + Format("{0}m ", minutes);
}

std::string CropString(std::string_view source, int len) {
  std::u16string text = ToUtf16(source);
  // The dots take three places, so cutting three units or fewer would save nothing: of eight
  // units, a `len` of 5 returns the whole and 4 gives four and the dots. The cast comes before the
  // subtraction because an unsigned size below 3 would wrap.
  if (len >= static_cast<int>(text.size()) - 3) return std::string(source);
  text.resize(static_cast<size_t>(std::max(len, 0)));
  return ToUtf8(text) + "...";
}

std::string ReverseString(std::string_view text) {
  // Reversing the UTF-8 bytes themselves would break letters of more than one byte.
  std::u16string units = ToUtf16(text);
  std::reverse(units.begin(), units.end());
  return ToUtf8(units);
}

}  // namespace Orvo::QDUtils
