#include "TDFramework/Core/TextId.h"

#include <algorithm>
#include <deque>
#include <unordered_map>

namespace TD {

namespace {

// Ids outlive everything: constants hold them.
struct Texts {
  std::deque<std::string> byNumber{""};
  std::unordered_map<std::string_view, int> numbers{{"", 0}};
};
Texts& All() {
  static Texts& texts = *new Texts;
  return texts;
}

}  // namespace

DESCRIBE(TextId) {
  FIELDS(_number);
  type.Text(
      [](void* id, std::string_view text) {
        *static_cast<TextId*>(id) = text;
        return true;
      },
      [](const void* id) { return static_cast<const TextId*>(id)->Text(); });
}

TextId::TextId(std::string_view text) {
  Texts& all = All();
  auto found = all.numbers.find(text);
  if (found == all.numbers.end()) {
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
