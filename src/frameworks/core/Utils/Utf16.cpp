/*
 * Converts between UTF-8 and UTF-16 one character at a time. ToUtf8 joins surrogate pairs and
 * hands each character to AppendUtf8, which also puts U+FFFD in place of what can't be encoded.
 */
#include "frameworks/core/Utils/Utf16.h"

#include "engine/base/Text.h"

namespace Orvo {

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
    if (c >= 0x10000) {
      // The 20 bits left after the subtraction are split, the upper ten into the first unit and
      // the lower ten into the second.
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
    bool isPair = c >= 0xD800 && c <= 0xDBFF && i + 1 < units.size() && units[i + 1] >= 0xDC00 &&
                  units[i + 1] <= 0xDFFF;
    // The index moves on here too, so that the second half isn't read again as a character of its
    // own.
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
  int more = c < 0x800 ? 1 : c < 0x10000 ? 2 : 3;
  constexpr int marks[] = {0, 0xC0, 0xE0, 0xF0};
  // The first byte tells the length by its mark and holds the highest bits; each later one holds
  // six more.
  text += static_cast<char>(marks[more] | static_cast<int>(c >> 6 * more));
  while (more-- > 0) text += static_cast<char>(0x80 | (c >> 6 * more & 0x3F));
}

}  // namespace Orvo
