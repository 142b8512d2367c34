#include "engine/base/Math.h"

#include <limits>

namespace engine {

namespace {
template <class Int>
Int Saturate(double value) {
  // The upper limit itself may not be exact in a double, so compare against the next power of two.
  constexpr double Limit = -static_cast<double>(std::numeric_limits<Int>::min());
  if (std::isnan(value)) return 0;
  if (value >= Limit) return std::numeric_limits<Int>::max();
  if (value < -Limit) return std::numeric_limits<Int>::min();
  return static_cast<Int>(value);
}
}  // namespace

int32_t ToInt32(double value) {
  return Saturate<int32_t>(value);
}
int64_t ToInt64(double value) {
  return Saturate<int64_t>(value);
}

double RoundEven(double value) {
  double down = std::floor(value);
  double rest = value - down;
  if (rest < 0.5) return down;
  if (rest > 0.5) return down + 1;
  return std::fmod(down, 2) == 0 ? down : down + 1;
}

double RoundAway(double value, int decimals) {
  double power = std::pow(10, decimals);
  double scaled = value * power;
  // A number that large has no digits after the point.
  return std::fabs(scaled) < 1e15 ? std::round(scaled) / power : value;
}

}  // namespace engine
