/*
 * Draws whole numbers from one generator for the process, seeded from std::random_device before
 * main runs.
 */
#include "frameworks/core/Utils/QDUtils/Random.h"

#include <random>
#include <stdexcept>

namespace Orvo::QDUtils {

engine::RandomGenerator rand(std::random_device{}());

int RandomInt(int max) {
  return RandomInt(0, max);
}

int RandomInt(int min, int max) {
  if (min > max) throw std::invalid_argument("RandomInt: the lower bound is above the upper one");
  return rand.Range(min, max);
}

}  // namespace Orvo::QDUtils
