/*
 * Draws whole numbers from its own generator and reads ranges written as text.
 */
#include "frameworks/core/Utils/Random.h"

#include <optional>
#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/base/Text.h"

namespace Orvo::QDUtils {

engine::RandomGenerator rand(engine::Random::NewSeed());

void FixAllRandom(uint64_t seed) {
  engine::Random::Fix(seed);
  // Must follow Fix, so that the seed drawn here comes from the fixed sequence.
  rand.Seed(engine::Random::NewSeed());
}

int RandomInt(int max) {
  return RandomInt(0, max);
}

int RandomInt(int min, int max) {
  if (min > max) throw std::invalid_argument("RandomInt: the lower bound is above the upper one");
  return rand.Range(min, max);
}

int GetRandomFormDistance(int min, int max) {
  return min < max ? RandomInt(min, max) : min;
}

int GetRandomFormDistance(std::string_view str, const std::vector<std::string_view>& split) {
  std::vector<std::optional<int>> numbers;
  // Cuts at the earliest separator in each round and drops empty pieces, so "5--10" reads as 5 and
  // 10. An empty separator is passed over: it would match at 0 and the text would never get
  // shorter. Numbers after the second are ignored.
  while (!str.empty()) {
    size_t end = str.size(), next = str.size();
    for (std::string_view separator : split) {
      size_t found = str.find(separator);
      if (separator.empty() || found >= end) continue;
      end = found;
      next = found + separator.size();
    }
    if (end > 0) numbers.push_back(engine::ParseInt(str.substr(0, end)));
    str.remove_prefix(next);
  }

  if (numbers.size() >= 2 && numbers[0] && numbers[1]) return GetRandomFormDistance(*numbers[0], *numbers[1]);
  engine::Log::Error("GetRandomFormDistance Error:expected two whole numbers");
  return 0;
}

}  // namespace Orvo::QDUtils
