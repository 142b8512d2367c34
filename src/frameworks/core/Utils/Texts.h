#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"

namespace Orvo::QDUtils {

// Makes the process write and read numbers and dates the same way on every device. Once, at start.
void InitSystemCulture();

// A table's cell that holds several texts. Empty pieces are left out.
std::vector<std::string> ParseStringToList(std::string_view str, char splitChar = ';');

int ColorToInt(engine::Color color);          // 0xRRGGBB
std::string ColorToHex(engine::Color color);  // "#RRGGBB"

// Identifiers that are unique on every device.
std::string CreatLongUID();  // 36 characters: 8-4-4-4-12 hexadecimal digits
inline std::string GenerateUid() {
  return CreatLongUID();
}
std::string CreatShortUID();  // 22 characters

}  // namespace Orvo::QDUtils

namespace Orvo {

// Texts are UTF-8 everywhere. Where characters are counted or compared one by one, UTF-16 is easier. What is
// no valid text becomes U+FFFD.
std::u16string ToUtf16(std::string_view text);
std::string ToUtf8(std::u16string_view text);
void AppendUtf8(std::string& text, char32_t character);

}  // namespace Orvo
