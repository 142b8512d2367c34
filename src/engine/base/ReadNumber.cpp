/*
 * Reads a fraction with std::from_chars where the library has it for floating point, else with
 * strtof or strtod made to behave alike. Both ways report failure by returning `from`.
 */
#include "engine/base/ReadNumber.h"

#include <algorithm>
#include <cerrno>
#include <charconv>
#include <cstdlib>
#include <string>

namespace engine {

namespace {

template <class Number>
const char* Read(const char* from, const char* to, Number& value) {
#ifdef __cpp_lib_to_chars
  auto [end, error] = std::from_chars(from, to, value);
  return error == std::errc() ? end : from;
#else
  // The program keeps to the locale "C", in which these read points.
  std::string digits(from, std::find_if_not(from, to, [](char c) {
                       // The copy ends at the first other character, which keeps out "inf" and
                       // hexadecimal, and gives strtof its closing zero.
                       return (c >= '0' && c <= '9') || c == '.' || c == '-' || c == '+' || c == 'e' ||
                              c == 'E';
                     }));
  if (digits.starts_with('+')) return from;
  char* end = digits.data();
  errno = 0;
  if constexpr (std::is_same_v<Number, float>) {
    value = std::strtof(digits.c_str(), &end);
  } else {
    value = std::strtod(digits.c_str(), &end);
  }
  // Carries the length read over from the copy to the caller's text; with nothing read it is 0,
  // which gives `from`.
  return errno == ERANGE ? from : from + (end - digits.data());
#endif
}

}  // namespace

const char* ReadNumber(const char* from, const char* to, float& value) {
  return Read(from, to, value);
}
const char* ReadNumber(const char* from, const char* to, double& value) {
  return Read(from, to, value);
}

}  // namespace engine
