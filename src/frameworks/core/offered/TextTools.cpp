#include "frameworks/core/offered/TextTools.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <bit>
#include <cmath>
#include <optional>
#include <stdexcept>

#include "engine/base/ProcessState.h"
#include "frameworks/core/Utils/Format.h"

namespace Orvo::QDUtils {

namespace {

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
    result.emplace(static_cast<int>(result.size()), piece);
  }
  return result;
}

// Short texts ----------------------------------------------------------------------------------------------

std::string SecondsToHMS(int total, int format) {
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

constexpr int Md5Turns[] = {7, 12, 17, 22, 5, 9, 14, 20, 4, 11, 16, 23, 6, 10, 15, 21};

void Md5Block(const unsigned char* block, std::array<uint32_t, 4>& state) {
  uint32_t words[16];
  for (int i = 0; i < 16; ++i) {
    const unsigned char* b = block + i * 4;
    words[i] = static_cast<uint32_t>(b[0] | b[1] << 8 | b[2] << 16) | static_cast<uint32_t>(b[3]) << 24;
  }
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
    auto constant = static_cast<uint32_t>(std::floor(std::abs(std::sin(i + 1.0)) * 4294967296.0));
    uint32_t sum = a + mix + constant + words[word % 16];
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
    for (int i = 0; i < 4; ++i) sum += fmt::format("{:02x}", part >> 8 * i & 0xFF);
  }
  return sum;
}

}  // namespace Orvo::QDUtils

namespace Orvo {

// TextMarkup -----------------------------------------------------------------------------------------------

namespace {

struct Replacer {
  std::string tagName;
  bool hasInnerText;
  TextMarkup::Replacement replacement;
};
std::vector<Replacer> replacers;
const engine::ProcessState forgetTextMarkup([] { replacers.clear(); });

bool IsWordCharacter(char c) {
  return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '_' || (c & 0x80);
}

// Reads a tag from the front of a text, piece by piece.
class TagReader {
public:
  explicit TagReader(std::string_view text) : _rest(text) {}

  bool Take(std::string_view expected) {
    if (!engine::SameIgnoringCase(_rest.substr(0, expected.size()), expected)) return false;
    _rest.remove_prefix(expected.size());
    return true;
  }
  void SkipSpace() {
    while (!_rest.empty() && engine::IsBlank(_rest.substr(0, 1))) _rest.remove_prefix(1);
  }
  // name = "value"; whatever is no whole attribute stays.
  bool TakeAttribute(std::vector<std::pair<std::string, std::string>>& attributes) {
    TagReader ahead = *this;
    size_t length = 0;
    while (length < _rest.size() && IsWordCharacter(_rest[length])) ++length;
    ahead._rest.remove_prefix(length);
    ahead.SkipSpace();
    if (!ahead.Take("=")) return false;
    ahead.SkipSpace();
    if (!ahead.Take("\"")) return false;
    size_t end = ahead._rest.find('"');
    if (end == _rest.npos) return false;
    attributes.emplace_back(_rest.substr(0, length), ahead._rest.substr(0, end));
    ahead._rest.remove_prefix(end + 1);
    ahead.SkipSpace();
    *this = ahead;
    return true;
  }
  // Up to the closing tag, which must stand on the same line.
  std::optional<std::string> TakeInnerText(const std::string& tagName) {
    std::string closing = "</" + tagName + ">";
    for (size_t at = 0; at < _rest.size() && _rest[at] != '\n'; ++at) {
      TagReader end(_rest.substr(at));
      if (!end.Take(closing)) continue;
      std::string inner(_rest.substr(0, at));
      *this = end;
      return inner;
    }
    return std::nullopt;
  }
  std::string_view Rest() const { return _rest; }

private:
  std::string_view _rest;
};

// The text in place of the tag that begins here, and what follows the tag; none if there is no such tag.
std::optional<std::string> Expand(std::string_view& text, const Replacer& replacer) {
  TagReader reader(text);
  if (!reader.Take("<") || !reader.Take(replacer.tagName)) return std::nullopt;
  reader.SkipSpace();
  std::vector<std::pair<std::string, std::string>> attributes;
  while (reader.TakeAttribute(attributes)) continue;
  if (!reader.Take(replacer.hasInnerText ? ">" : "/>")) return std::nullopt;
  std::optional<std::string> inner = "";
  if (replacer.hasInnerText) inner = reader.TakeInnerText(replacer.tagName);
  if (!inner) return std::nullopt;
  text = reader.Rest();
  return replacer.replacement(TextMarkupToken(std::move(*inner), attributes));
}

}  // namespace

TextMarkupToken::TextMarkupToken(std::string innerText,
                                 const std::vector<std::pair<std::string, std::string>>& attributes)
    : InnerText(std::move(innerText)) {
  for (const auto& [name, value] : attributes) {
    if (!_attributes.emplace(name, value).second) throw std::invalid_argument("a tag has two " + name);
  }
}

const std::string* TextMarkupToken::Get(std::string_view attributeName) const {
  auto found = _attributes.find(attributeName);
  return found == _attributes.end() ? nullptr : &found->second;
}

int TextMarkupToken::GetInteger(std::string_view name, int defaultValue) const {
  const std::string* value = Get(name);
  return value ? engine::ParseInt(*value).value_or(defaultValue) : defaultValue;
}

void TextMarkup::Register(std::string tagName, bool supportsInnerText, Replacement replacement) {
  replacers.push_back({tagName, false, replacement});
  if (supportsInnerText) replacers.push_back({std::move(tagName), true, std::move(replacement)});
}

std::string TextMarkup::Execute(std::string_view input) {
  std::string text(input);
  for (size_t i = 0; i < replacers.size(); ++i) {
    std::string result;
    for (std::string_view rest = text; !rest.empty();) {
      if (std::optional<std::string> expanded = Expand(rest, replacers[i])) {
        result += *expanded;
      } else {
        result += rest[0];
        rest.remove_prefix(1);
      }
    }
    text = std::move(result);
  }
  return text;
}

// BadWordExtension -----------------------------------------------------------------------------------------

namespace {

// Small letters stand in the order of the capital ones.
constexpr std::u16string_view CapitalLetters =
    u"AÁÀẢÃẠÂẤẦẨẪẬĂẮẰẲẴẶBCDĐEÉÈẺẼẸÊẾỀỂỄỆFGHIÍÌỈĨỊJKLMNOÓÒỎÕỌÔỐỒỔỖỘƠỚỜỞỠỢPQRSTUÚÙỦŨỤƯỨỪỬỮỰVWXYÝỲỶỸỴZ";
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
  if (c < 0x80) return c == '_' || (c > ' ' && c != 0x7F && !Contains(SpecialCharacters, c));
  return (c >= 0xC0 && c < 0x2000) || c >= 0x2E80;  // symbols and punctuation lie between
}

// Where the word ends that begins here, with the punctuation after its last letter.
std::optional<size_t> MatchAt(std::u16string_view text, size_t at, std::u16string_view word) {
  bool wordBefore = at > 0 && IsWordCharacter(text[at - 1]);
  if (wordBefore == IsWordCharacter(text[at])) return std::nullopt;
  for (size_t i = 0; i < word.size(); ++i) {
    if (at >= text.size() || ToSmall(text[at]) != word[i]) return std::nullopt;
    ++at;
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
    for (char16_t& c : letters) c = ToSmall(c);
    if (letters.empty()) words.pop_back();
  }
}

bool BadWordExtension::IsContainBadwords(std::string_view input) {
  return FilterBadwords(input) != input;
}

std::string BadWordExtension::FilterBadwords(std::string_view input) {
  std::u16string text = ToUtf16(input);
  bool isClean = true;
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
