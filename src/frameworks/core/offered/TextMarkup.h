#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/Text.h"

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

}  // namespace Orvo
