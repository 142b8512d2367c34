#pragma once

#include <cstdint>

#include "engine/base/Math.h"

namespace engine {

// A small, fast generator whose whole state can be saved and put back. The same seed gives the same numbers
// everywhere.
class RandomGenerator {
public:
  explicit RandomGenerator(uint64_t seed = 0) { Seed(seed); }
  void Seed(uint64_t seed);

  uint32_t Next();
  float Value();                      // 0 to 1, both ends included
  double NextDouble();                // 0 to 1 without the upper end
  float Range(float from, float to);  // both ends included
  int Range(int from, int to);        // without the upper end; `from` if the range is empty
  Vector2 InsideUnitCircle();

  uint64_t State = 0;
};

// The generator that all game rules share. Tests and replays seed it.
class Random {
public:
  static RandomGenerator& Shared();
  static float Value() { return Shared().Value(); }
  static float Range(float from, float to) { return Shared().Range(from, to); }
  static int Range(int from, int to) { return Shared().Range(from, to); }
  static Vector2 InsideUnitCircle() { return Shared().InsideUnitCircle(); }
  static void Seed(uint64_t seed) { Shared().Seed(seed); }

  // A seed for a generator of one's own: from the machine's entropy, so different each time.
  static uint64_t NewSeed();
  // Makes the whole process repeatable: the same seed gives the same game, since NewSeed then follows from it
  // too.
  static void Fix(uint64_t seed);
};

}  // namespace engine
