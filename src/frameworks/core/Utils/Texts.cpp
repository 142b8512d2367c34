/*
 * Writes colours, random identifiers and characters as text, and cuts list cells into pieces. Both
 * identifier functions draw 16 fresh bytes from NewUuid and differ only in how they spell them.
 * ToUtf16 and ToUtf8 convert between the encodings; ToUtf8 leaves the encoding of each character,
 * and the replacement of invalid ones, to AppendUtf8. InitSystemCulture changes the locale of the
 * whole process.
 */
#include "frameworks/core/Utils/Texts.h"

#include <fmt/format.h>

#include <array>
#include <bit>
#include <clocale>
#include <locale>

#include "engine/base/Random.h"
#include "engine/base/Text.h"

namespace Orvo::QDUtils {

void InitSystemCulture() {
  // This sets the locale of the C functions, the next line the one that new C++ streams take.
  // Streams that exist already keep theirs, so call it before others are made.
  std::setlocale(LC_ALL, "C");
  std::locale::global(std::locale::classic());
}

// Cells ----------------------------------------------------------------------------------------------------

std::vector<std::string> ParseStringToList(std::string_view str, char splitChar) {
  std::vector<std::string> pieces;
  for (std::string_view piece : engine::Split(str, splitChar)) {
    // ";a;;b" gives "a" and "b", so a piece's index needn't be its column in the cell.
    if (!piece.empty()) pieces.emplace_back(piece);
  }
  return pieces;
}

// Colours --------------------------------------------------------------------------------------------------

int ColorToInt(engine::Color color) {
  // Clamping comes first, so that a part above 1 can't spill into the bits of its neighbour. 0.5
  // gives 127.5, which rounds to the even 128.
  auto byte = [](float part) { return engine::ToInt32(engine::RoundEven(engine::Clamp01(part) * 255)); };
  return byte(color.r) << 16 | byte(color.g) << 8 | byte(color.b);
}

std::string ColorToHex(engine::Color color) {
  return fmt::format("#{:06X}", ColorToInt(color));
}

// Ids ------------------------------------------------------------------------------------------------------

namespace {

using Uuid = std::array<uint8_t, 16>;

Uuid NewUuid() {
  auto bytes = std::bit_cast<Uuid>(std::array{engine::Random::NewSeed(), engine::Random::NewSeed()});
  bytes[6] = static_cast<uint8_t>((bytes[6] & 0x0F) | 0x40);  // version 4
  // The two top bits become 10, the variant that standard UUIDs carry.
  bytes[8] = static_cast<uint8_t>((bytes[8] & 0x3F) | 0x80);
  return bytes;
}

}  // namespace

std::string CreatLongUID() {
  std::string text;
  Uuid uuid = NewUuid();
  for (size_t i = 0; i < uuid.size(); ++i) {
    if (i == 4 || i == 6 || i == 8 || i == 10) text += '-';
    text += fmt::format("{:02x}", uuid[i]);
  }
  return text;
}

std::string CreatShortUID() {
  // Base64 with two other signs that may stand in addresses and file names.
  constexpr std::string_view Digits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_";
  std::string text;
  uint32_t bits = 0;
  int count = 0;
  for (uint8_t byte : NewUuid()) {
    // Old bits are shifted out at the top. At most 5 unused bits wait here, so 13 are needed at
    // once.
    bits = bits << 8 | byte;
    for (count += 8; count >= 6; count -= 6) text += Digits[bits >> (count - 6) & 63];
  }
  // 128 bits fill 21 digits and leave 2 over. These are shifted up by 4, so the last digit is one
  // of A, Q, g and w.
  return text + Digits[bits << (6 - count) & 63];
}

}  // namespace Orvo::QDUtils

namespace Orvo {

// Utf16 ----------------------------------------------------------------------------------------------------

namespace {

constexpr char32_t Replacement = 0xFFFD;

bool IsSurrogate(char32_t c) {
  return c >= 0xD800 && c <= 0xDFFF;
}

}  // namespace

std::u16string ToUtf16(std::string_view text) {
  std::u16string units;
  for (size_t at = 0; at < text.size();) {
    char32_t c = engine::NextCharacter(text, at);
    // Characters above U+FFFF take two units: U+1F600 leaves 0xF600, which gives 0xD83D and then
    // 0xDE00.
    if (c >= 0x10000) {
      units += static_cast<char16_t>(0xD800 + ((c - 0x10000) >> 10));
      c = 0xDC00 + ((c - 0x10000) & 0x3FF);
    }
    units += static_cast<char16_t>(c);
  }
  return units;
}

std::string ToUtf8(std::u16string_view units) {
  std::string text;
  for (size_t i = 0; i < units.size(); ++i) {
    char32_t c = units[i];
    // Only a high half directly followed by a low one is a pair. A lone half goes on as it is, and
    // AppendUtf8 replaces it.
    bool isPair = c >= 0xD800 && c <= 0xDBFF && i + 1 < units.size() && units[i + 1] >= 0xDC00 &&
                  units[i + 1] <= 0xDFFF;
    if (isPair) c = 0x10000 + ((c - 0xD800) << 10) + (units[++i] - 0xDC00u);
    AppendUtf8(text, c);
  }
  return text;
}

void AppendUtf8(std::string& text, char32_t c) {
  if (c > 0x10FFFF || IsSurrogate(c)) c = Replacement;
  if (c < 0x80) {
    text += static_cast<char>(c);
    return;
  }
  // The number of bytes after the first. U+20AC has 2 and becomes E2 82 AC.
  int more = c < 0x800 ? 1 : c < 0x10000 ? 2 : 3;
  constexpr int Marks[] = {0, 0xC0, 0xE0, 0xF0};
  text += static_cast<char>(Marks[more] | static_cast<int>(c >> 6 * more));
  while (more-- > 0) text += static_cast<char>(0x80 | (c >> 6 * more & 0x3F));
}

}  // namespace Orvo
