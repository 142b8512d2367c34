#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/describe/Describe.h"

namespace TD {

// A text that is compared and copied like a number: the ids of teams, groups, units, elements and effects.
// Texts are equal letter for letter. Literals and std::strings convert to an id implicitly.
class TextId {
  DESCRIBED(TextId)
public:
  TextId() = default;
  TextId(std::string_view text);                                       // NOLINT
  TextId(const std::string& text) : TextId(std::string_view(text)) {}  // NOLINT
  TextId(const char* text) : TextId(std::string_view(text)) {}         // NOLINT

  const std::string& Text() const;
  operator const std::string&() const { return Text(); }  // NOLINT
  bool IsEmpty() const { return _number == 0; }
  bool IsBlank() const;  // empty, or nothing but white space
  int Number() const { return _number; }

  bool operator==(const TextId&) const = default;
  auto operator<=>(const TextId&) const = default;

private:
  int _number = 0;
};

}  // namespace TD

template <>
struct std::hash<TD::TextId> {
  size_t operator()(TD::TextId id) const { return static_cast<size_t>(id.Number()); }
};
