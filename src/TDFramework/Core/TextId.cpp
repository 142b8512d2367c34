/*
 * Keeps each distinct text once and gives it a number, its place in byNumber. Making an id looks
 * the text up or adds it; Text() goes back by the number.
 */
#include "TDFramework/Core/TextId.h"

#include <deque>
#include <unordered_map>

namespace TD {

DESCRIBE(TextId) {
  FIELDS(_number);
  type.Text(
      [](void* id, std::string_view text) {
        *static_cast<TextId*>(id) = text;
        return true;
      },
      [](const void* id) { return static_cast<const TextId*>(id)->Text(); });
}

namespace {

// Ids outlive everything: constants hold them.
struct KnownTexts {
  // A deque, since adding at its end moves no string: the keys of `numbers` are views into these.
  // Number 0 is the empty text, as in a default id.
  std::deque<std::string> byNumber{""};
  std::unordered_map<std::string_view, int> numbers{{"", 0}};
};
KnownTexts& All() {
  static KnownTexts& texts = *new KnownTexts;
  return texts;
}

}  // namespace

TextId::TextId(std::string_view text) {
  KnownTexts& all = All();
  auto found = all.numbers.find(text);
  if (found == all.numbers.end()) {
    // The key must view the kept copy, as `text` may end with the caller. The first new text makes
    // the size 2 and gets number 1.
    const std::string& kept = all.byNumber.emplace_back(text);
    found = all.numbers.emplace(kept, static_cast<int>(all.byNumber.size()) - 1).first;
  }
  _number = found->second;
}

const std::string& TextId::Text() const {
  return All().byNumber[static_cast<size_t>(_number)];
}

bool TextId::IsBlank() const {
  return Text().find_first_not_of(" \t\r\n") == std::string::npos;
}

}  // namespace TD
