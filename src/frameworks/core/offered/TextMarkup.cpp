#include "frameworks/core/offered/TextMarkup.h"

#include <optional>
#include <stdexcept>

#include "engine/base/ProcessState.h"

namespace Orvo {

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

}  // namespace Orvo
