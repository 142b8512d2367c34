#pragma once

#include <string>
#include <string_view>

namespace Orvo {

// Texts are UTF-8 everywhere. Where characters are counted or compared one by one, UTF-16 is easier. What is
// no valid text becomes U+FFFD.
std::u16string ToUtf16(std::string_view text);
std::string ToUtf8(std::u16string_view text);
void AppendUtf8(std::string& text, char32_t character);

}  // namespace Orvo
