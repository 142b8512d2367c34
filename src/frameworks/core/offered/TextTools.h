#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/Text.h"
#include "frameworks/core/Utils/Texts.h"

// Texts: bad words, marks, files of lines.

namespace Orvo::QDUtils {

// More of QDUtils, for texts.

// Cells that hold several numbers or texts. Pieces that don't fit are left out.
std::vector<int> ParseStringToListInt(std::string_view str, char splitChar = '_');
std::map<int, int> ParseStringToDicInt(std::string_view str);  // "1_10;2_20"
std::map<int, float> ParseStringToDicInt_Float(std::string_view str);
std::map<int, std::string> ParseRewardPerTurn(std::string_view data);  // "a||b": 0 to a, 1 to "", 2 to b

// How long something takes.
std::string SecondsToHMS(int total, int format = 0);                   // 05:07, 01:00:05; with 1: "1h 5s "
std::string MinutesToDHM(int total, std::string_view composite = {});  // "1d 0m "; or days, hours, minutes

// Lengths count as in UTF-16.
std::string CropString(std::string_view source, int len);  // "abcd..."
std::string ReverseString(std::string_view text);

std::string MD5Sum(std::string_view strToEncrypt);  // to compare files, not to protect anything

}  // namespace Orvo::QDUtils

namespace Orvo {

// One tag found in a text: <icon id="7"/> or <b>inner text</b>.
class TextMarkupToken {
public:
  // Throws std::invalid_argument if an attribute stands there twice; letter case makes no difference.
  TextMarkupToken(std::string innerText, const std::vector<std::pair<std::string, std::string>>& attributes);

  std::string InnerText;

  // None if the tag doesn't have it.
  const std::string* Get(std::string_view attributeName) const;
  int GetInteger(std::string_view name, int defaultValue) const;

private:
  engine::AnyCaseMap<std::string> _attributes;
};

// Expands tags of the game's own, each by a function that gives the text in its place.
class TextMarkup {
public:
  using Replacement = std::function<std::string(const TextMarkupToken&)>;

  // Without `supportsInnerText` only <tag/> is expanded, with it also <tag>...</tag> on one line.
  static void Register(std::string tagName, bool supportsInnerText, Replacement replacement);
  // Tags are expanded in the order of their registration; later ones see what earlier ones have put in.
  static std::string Execute(std::string_view input);
};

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
