#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>

#include "engine/describe/Describe.h"

namespace Orvo {

// One value that a text shows: a number, a text, a flag or an enumerator (by its name).
class FormatValue {
public:
  enum class Kind { Integer, Float, Double, Text };

  template <class T>
  FormatValue(const T& value) {  // NOLINT: whatever is passed to Format becomes one
    if constexpr (std::is_same_v<T, bool>) {
      Text = value ? "True" : "False";
    } else if constexpr (std::is_same_v<T, char>) {
      Text = std::string_view(&value, 1);
    } else if constexpr (std::is_enum_v<T>) {
      Integer = static_cast<int64_t>(value);
      Text = engine::TypeOf<T>().EnumName(Integer);
      if (Text.empty()) What = Kind::Integer;
    } else if constexpr (std::is_integral_v<T>) {
      What = Kind::Integer;
      Integer = static_cast<int64_t>(value);
      Bytes = sizeof(T);
    } else if constexpr (std::is_floating_point_v<T>) {
      What = std::is_same_v<T, float> ? Kind::Float : Kind::Double;
      Real = value;
    } else {
      Text = value;
    }
  }

  Kind What = Kind::Text;
  int Bytes = 4;
  int64_t Integer = 0;
  double Real = 0;
  std::string_view Text;
};

// False, and `result` as it was, if `format` is no valid format text or names a value that isn't there.
bool TryFormat(std::string& result, std::string_view format, std::span<const FormatValue> values);

// Puts values into a text, the same on every machine: Format("Level {0}", 5).
//
//   {0}              the first value; fractions as short as they can be: 2.5, 0.1, 1500
//   {0:00}           at least two digits: 07
//   {0:0.00}         always two decimals: 1.50
//   {0:0.##}         at most two: 1.5, 2
//   {0:###,###,##0}  groups of thousands: 12,345; also {0:N0}
//   {0:X2}           hexadecimal, at least two digits: 0F
//   {{ and }}        the braces themselves
//
// Halves are rounded away from zero. The format may come from a table: one that isn't valid is given back as
// it stands. Use TryFormat to know.
template <class... Values>
std::string Format(std::string_view format, const Values&... values) {
  const FormatValue list[] = {FormatValue(values)..., FormatValue("")};
  std::string result;
  return TryFormat(result, format, std::span(list, sizeof...(values))) ? result : std::string(format);
}

// A number that may be large, in a few characters: 950, 1.25K, 12M. At most two decimals.
std::string FormatShort(double value);

}  // namespace Orvo
