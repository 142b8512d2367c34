/*
 * Reads numbers and texts out of compact cells, writes durations, shortens and reverses texts and
 * computes MD5 sums. The functions keep nothing between calls, so they can be called in any order.
 * Both number maps go through one template and differ only in the parser they hand to it. Cropping
 * and reversing go to UTF-16 and back. The sum is made by padding the input to whole blocks and
 * running these in order through one mixing function.
 */
#include "frameworks/core/offered/TextUtils.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <bit>
#include <cmath>
#include <optional>

#include "engine/base/Text.h"
#include "frameworks/core/Utils/Format.h"

namespace Orvo::QDUtils {

namespace {

// A piece counts only if it has exactly two parts and both can be read. If a key comes twice, the
// last one wins: "1_10;2_20;1_30" gives 1 to 30 and 2 to 20.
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
    // The size before the insertion is the next free key, so keys run from 0 without gaps and
    // empty pieces use one up too.
    result.emplace(static_cast<int>(result.size()), piece);
  }
  return result;
}

// Short texts ----------------------------------------------------------------------------------------------

std::string SecondsToHMS(int total, int format) {
  int hours = total / 3600, minutes = total % 3600 / 60, seconds = total % 60;
  if (format == 0) {
    std::string text = Format("{0:00}:{1:00}", minutes, seconds);
    // Hours appear from 3600 seconds on: 307 gives 05:07, 3605 gives 01:00:05.
    return total >= 3600 ? Format("{0:00}:{1}", hours, text) : text;
  }
  if (format != 1) return "";
  std::string text;
  // Parts that are zero are left out, so a total of 0 gives an empty text.
  if (total >= 3600) text += Format("{0}h ", hours);
  if (minutes > 0) text += Format("{0}m ", minutes);
  if (seconds > 0) text += Format("{0}s ", seconds);
  return text;
}

std::string MinutesToDHM(int total, std::string_view composite) {
  int days = total / 1440, hours = total % 1440 / 60, minutes = total % 60;
  // A composite gets days as {0}, hours as {1} and minutes as {2}. Without one, the minutes are
  // written even if they are 0.
  if (!composite.empty()) return Format(composite, days, hours, minutes);
  std::string text;
  if (total >= 1440) text += Format("{0}d ", days);
  if (hours > 0) text += Format("{0}h ", hours);
  return text + Format("{0}m ", minutes);
}

std::string CropString(std::string_view source, int len) {
  std::u16string text = ToUtf16(source);
  // Cuts only if the result with its dots is shorter than the source: of 10 units, a len of 7
  // keeps all, 6 gives 6 and the dots. The size becomes an int first, as an unsigned one would
  // wrap round for texts under 3 units.
  if (len >= static_cast<int>(text.size()) - 3) return std::string(source);
  text.resize(static_cast<size_t>(std::max(len, 0)));
  return ToUtf8(text) + "...";
}

std::string ReverseString(std::string_view text) {
  std::u16string units = ToUtf16(text);
  std::reverse(units.begin(), units.end());
  return ToUtf8(units);
}

// MD5 -----------------------------------------------------------------------------------------------------

namespace {

// Four rotations for each round of 16 steps, used in turn: step 17 is in round 1 and takes entry
// 5, which is 9.
constexpr int Md5Turns[] = {7, 12, 17, 22, 5, 9, 14, 20, 4, 11, 16, 23, 6, 10, 15, 21};

void Md5Block(const unsigned char* block, std::array<uint32_t, 4>& state) {
  uint32_t words[16];
  for (int i = 0; i < 16; ++i) {
    const unsigned char* b = block + i * 4;
    // Puts the bytes together lowest first, whatever the byte order of the machine. The last one
    // is cast before its shift, since it could reach the sign bit of an int.
    words[i] = static_cast<uint32_t>(b[0] | b[1] << 8 | b[2] << 16) | static_cast<uint32_t>(b[3]) << 24;
  }
  // Copies, so that state still holds the old values for the sum at the end.
  auto [a, b, c, d] = state;
  for (int i = 0; i < 64; ++i) {
    uint32_t mix;
    int word;
    switch (i / 16) {
      case 0:
        mix = (b & c) | (~b & d);
        word = i;
        break;
      case 1:
        mix = (d & b) | (~d & c);
        word = 5 * i + 1;
        break;
      case 2:
        mix = b ^ c ^ d;
        word = 3 * i + 5;
        break;
      default:
        mix = c ^ (b | ~d);
        word = 7 * i;
        break;
    }
    // MD5 defines its constants by the sine of the step counted from 1, hence i + 1.
    auto constant = static_cast<uint32_t>(std::floor(std::abs(std::sin(i + 1.0)) * 4294967296.0));
    uint32_t sum = a + mix + constant + words[word % 16];
    // The order matters: each variable is handed on before it is overwritten, and b is added to
    // last.
    a = d;
    d = c;
    c = b;
    b += std::rotl(sum, Md5Turns[i / 16 * 4 + i % 4]);
  }
  state = {state[0] + a, state[1] + b, state[2] + c, state[3] + d};
}

}  // namespace

std::string MD5Sum(std::string_view strToEncrypt) {
  std::string text(strToEncrypt);
  // Padding: one byte 0x80, zeros up to 8 bytes before a block's end, then the length in bits,
  // lowest byte first. 3 bytes fill one block of 64; 60 bytes need a second one.
  text += '\x80';
  while (text.size() % 64 != 56) text += '\0';
  uint64_t bits = strToEncrypt.size() * 8;
  for (int i = 0; i < 8; ++i) text += static_cast<char>(bits >> 8 * i);

  std::array<uint32_t, 4> state{0x67452301, 0xEFCDAB89, 0x98BADCFE, 0x10325476};
  for (size_t at = 0; at < text.size(); at += 64) {
    Md5Block(reinterpret_cast<const unsigned char*>(text.data()) + at, state);
  }
  std::string sum;
  for (uint32_t part : state) {
    // Lowest byte first again, so 0x67452301 would be written as 01234567.
    for (int i = 0; i < 4; ++i) sum += fmt::format("{:02x}", part >> 8 * i & 0xFF);
  }
  return sum;
}

}  // namespace Orvo::QDUtils
