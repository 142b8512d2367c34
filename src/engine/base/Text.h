#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

// Texts as ids, tables and files use them. Letter case and white space are those of ASCII, everything else
// passes through untouched.

namespace engine {

constexpr unsigned char ToLower(char c) {
  return static_cast<unsigned char>(c >= 'A' && c <= 'Z' ? c + 32 : c);
}
std::string_view Trim(std::string_view text);
std::string_view WithoutQuotes(std::string_view text);  // double or single ones around all of it
bool IsBlank(std::string_view text);                    // empty or nothing but white space
bool SameIgnoringCase(std::string_view a, std::string_view b);
// The pieces between the separators, empty ones too.
std::vector<std::string_view> Split(std::string_view text, char separator);
// Reads the UTF-8 character that begins at `at` and moves on; a broken one counts as U+FFFD.
uint32_t NextCharacter(std::string_view text, std::size_t& at);

// None unless the whole text is such a number. White space around it and a plus sign are fine; the fraction
// begins with a point on every machine.
std::optional<int32_t> ParseInt(std::string_view text);
std::optional<int64_t> ParseInt64(std::string_view text);
std::optional<float> ParseFloat(std::string_view text);
std::optional<double> ParseDouble(std::string_view text);

// The name that was probably meant, for messages about an unknown one; empty if none is similar.
std::string_view NearestName(std::string_view name, const std::vector<std::string_view>& names);
// For messages: "; did you mean "Craft"?", or nothing.
std::string DidYouMean(std::string_view name, const std::vector<std::string_view>& names);

// Says why something can't be done: `if (!battle) return Refuse(answer, "there is no battle");`
inline bool Refuse(std::string& answer, std::string reason) {
  answer = std::move(reason);
  return false;
}

struct TextHash {
  using is_transparent = void;
  std::size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
};
struct AnyCaseHash {
  using is_transparent = void;
  std::size_t operator()(std::string_view text) const;
};
struct AnyCaseEqual {
  using is_transparent = void;
  bool operator()(std::string_view a, std::string_view b) const { return SameIgnoringCase(a, b); }
};
struct AnyCaseLess {  // for ordered maps
  using is_transparent = void;
  bool operator()(std::string_view a, std::string_view b) const;
};
// Hash maps that can be searched by string_view. The second kind ignores letter case: "fire_1a" finds
// Fire_1a.
template <class V>
using TextMap = std::unordered_map<std::string, V, TextHash, std::equal_to<>>;
template <class V>
using AnyCaseMap = std::unordered_map<std::string, V, AnyCaseHash, AnyCaseEqual>;

// std::from_chars for fractions, which the phones' standard library lacks. Returns where the number ends, or
// `from` if there is none or it is out of range.
const char* ReadNumber(const char* from, const char* to, float& value);
const char* ReadNumber(const char* from, const char* to, double& value);

}  // namespace engine
