/*
 * Censors listed words in texts and checks which characters a text uses. Init stores the words as
 * UTF-16 in small letters; FilterBadwords then tries each word at each position through MatchAt
 * and puts CensoredText in place of a hit. IsContainBadwords runs the same filter and looks
 * whether the text changed. Until Init has stored words, nothing is found. The two character
 * checks don't use the list.
 */
#include "frameworks/core/offered/BadWordExtension.h"

#include <optional>

#include "engine/base/ProcessState.h"
#include "frameworks/core/Utils/Texts.h"

namespace Orvo {

namespace {

// Small letters stand in the order of the capital ones.
constexpr std::u16string_view CapitalLetters =
    u"AÁÀẢÃẠÂẤẦẨẪẬĂẮẰẲẴẶBCDĐEÉÈẺẼẸÊẾỀỂỄỆFGHIÍÌỈĨỊJKLMNOÓÒỎÕỌÔỐỒỔỖỘƠỚỜỞỠỢPQRSTUÚÙỦŨỤƯỨỪỬỮỰVWXYÝỲỶỸỴZ";
// ToSmall uses the position in one row as index into the other, so a letter must be added to both
// at the same place.
constexpr std::u16string_view SmallLetters =
    u"aáàảãạâấầẩẫậăắằẳẵặbcdđeéèẻẽẹêếềểễệfghiíìỉĩịjklmnoóòỏõọôốồổỗộơớờởỡợpqrstuúùủũụưứừửữựvwxyýỳỷỹỵz";
static_assert(CapitalLetters.size() == SmallLetters.size());
constexpr std::u16string_view OtherAcceptedCharacters = u" 0123456789^_~";

constexpr std::u16string_view SpecialCharacters = u"!\"#$%&'()*+,-./:;<=>?@[\\]^_`{|}~";
// What may stand between the letters of a word.
constexpr std::u16string_view Fillers = u"!#$%&'()*+,./:;<=>?^_~@\"`-";

std::vector<std::u16string> words;
const engine::ProcessState forgetBadWordExtension([] { words.clear(); });

bool Contains(std::u16string_view characters, char16_t c) {
  return characters.find(c) != characters.npos;
}

char16_t ToSmall(char16_t c) {
  size_t at = CapitalLetters.find(c);
  return at == CapitalLetters.npos ? c : SmallLetters[at];
}

bool IsWordCharacter(char16_t c) {
  // The underscore is tested first because SpecialCharacters contains it too.
  if (c < 0x80) return c == '_' || (c > ' ' && c != 0x7F && !Contains(SpecialCharacters, c));
  return (c >= 0xC0 && c < 0x2000) || c >= 0x2E80;  // symbols and punctuation lie between
}

// Where the word ends that begins here, with the punctuation after its last letter.
std::optional<size_t> MatchAt(std::u16string_view text, size_t at, std::u16string_view word) {
  // A match starts only where word and non-word characters meet: "cat" isn't found in "concat",
  // but it is in "category", which becomes "*beep*egory". The caller ensures that `at` lies within
  // the text.
  bool wordBefore = at > 0 && IsWordCharacter(text[at - 1]);
  if (wordBefore == IsWordCharacter(text[at])) return std::nullopt;
  for (size_t i = 0; i < word.size(); ++i) {
    if (at >= text.size() || ToSmall(text[at]) != word[i]) return std::nullopt;
    ++at;
    // Fillers are skipped unless one is the next character of the word itself. After the last
    // letter all that follow are taken in, so "c.a.t!! x" becomes "*beep* x".
    bool isLast = i + 1 == word.size();
    while (at < text.size() && Contains(Fillers, text[at]) && (isLast || text[at] != word[i + 1])) ++at;
  }
  return at;
}

}  // namespace

void BadWordExtension::Init(const std::vector<std::string>& badWords) {
  if (badWords.empty()) return;
  words.clear();
  for (const std::string& word : badWords) {
    std::u16string& letters = words.emplace_back(ToUtf16(word));
    // MatchAt makes only the text small, so the words must be small already.
    for (char16_t& c : letters) c = ToSmall(c);
    // An empty word would match without moving forward, and FilterBadwords would never leave its
    // loop.
    if (letters.empty()) words.pop_back();
  }
}

bool BadWordExtension::IsContainBadwords(std::string_view input) {
  return FilterBadwords(input) != input;
}

std::string BadWordExtension::FilterBadwords(std::string_view input) {
  std::u16string text = ToUtf16(input);
  bool isClean = true;
  // Each word is applied to what the earlier ones left, so the order of the list can matter.
  for (const std::u16string& word : words) {
    std::u16string result;
    for (size_t at = 0; at < text.size();) {
      if (std::optional<size_t> end = MatchAt(text, at, word)) {
        result += ToUtf16(CensoredText);
        at = *end;
        isClean = false;
      } else {
        result += text[at++];
      }
    }
    text = std::move(result);
  }
  // Without a hit the input is returned byte for byte. The way through UTF-16 would replace
  // invalid bytes, and IsContainBadwords would take that for a bad word.
  return isClean ? std::string(input) : ToUtf8(text);
}

bool BadWordExtension::IsMatchAcceptChars(std::string_view text) {
  for (char16_t c : ToUtf16(text)) {
    if (!Contains(CapitalLetters, c) && !Contains(SmallLetters, c) && !Contains(OtherAcceptedCharacters, c)) {
      return false;
    }
  }
  return true;
}

bool BadWordExtension::IsContainsSpecialCharacter(std::string_view text) {
  for (char16_t c : ToUtf16(text)) {
    if (Contains(SpecialCharacters, c)) return false;
  }
  return true;
}

}  // namespace Orvo
