#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace Orvo {

// Finds words that players shouldn't write to each other, also with punctuation between their letters (a.b),
// in any letter case and as the beginning of a longer word.
namespace BadWordExtension {

inline constexpr std::string_view CensoredText = "*beep*";

// An empty list changes nothing.
void Init(const std::vector<std::string>& badWords);
bool IsContainBadwords(std::string_view input);
std::string FilterBadwords(std::string_view input);

// Nothing but Latin and Vietnamese letters, digits, blanks and ^ _ ~.
bool IsMatchAcceptChars(std::string_view text);
// True if it is free of punctuation.
bool IsContainsSpecialCharacter(std::string_view text);

}  // namespace BadWordExtension

}  // namespace Orvo
