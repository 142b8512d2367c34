/*
 * Produces random numbers from a single 64-bit state, and seeds for further generators. The other
 * draws build on Next, so each moves the state on. Seeds come from the machine until Fix replaces
 * that source with a generator.
 */
#include "engine/base/Random.h"

#include <optional>
#include <random>

namespace engine {

// SplitMix64: every state is a good one, and the state is one number.
void RandomGenerator::Seed(uint64_t seed) {
  State = seed;
}

uint32_t RandomGenerator::Next() {
  uint64_t z = (State += 0x9E3779B97F4A7C15);
  z = (z ^ (z >> 30)) * 0xBF58476D1CE4E5B9;
  z = (z ^ (z >> 27)) * 0x94D049BB133111EB;
  return static_cast<uint32_t>((z ^ (z >> 31)) >> 32);
}

float RandomGenerator::Value() {
  // The upper 24 bits fit a float exactly; dividing by their largest value lets 1 itself occur.
  return static_cast<float>(Next() >> 8) / 16777215.0f;
}
double RandomGenerator::NextDouble() {
  return Next() / 4294967296.0;
}
float RandomGenerator::Range(float from, float to) {
  return from + (to - from) * Value();
}

int RandomGenerator::Range(int from, int to) {
  if (to <= from) return from;
  auto span = static_cast<uint64_t>(static_cast<int64_t>(to) - from);
  // Scales 32 random bits to the span: for 1 to 7 the span is 6, and a draw of 0x80000000 gives 3,
  // so 4.
  return static_cast<int>(from + static_cast<int64_t>(Next() * span >> 32));
}

Vector2 RandomGenerator::InsideUnitCircle() {
  float angle = Value() * 2 * Pi;
  // The root spreads points evenly over the area; without it they would crowd around the center.
  float radius = std::sqrt(Value());
  return {radius * std::cos(angle), radius * std::sin(angle)};
}

RandomGenerator& Random::Shared() {
  static RandomGenerator shared(NewSeed());
  return shared;
}

namespace {
std::optional<RandomGenerator> fixedSeeds;
}

uint64_t Random::NewSeed() {
  auto next = [] { return fixedSeeds ? fixedSeeds->Next() : std::random_device{}(); };
  // Drawn in its own statement, since the order of two calls within one expression isn't fixed.
  const uint64_t high = next();
  return high << 32 | next();
}

void Random::Fix(uint64_t seed) {
  Seed(seed);  // first: the shared generator takes a new seed when it is made
  fixedSeeds.emplace(~seed);
}

}  // namespace engine
