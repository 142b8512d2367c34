#pragma once

#include <utility>

#include "engine/base/Random.h"

namespace Orvo::QDUtils {

// The generator behind RandomInt and ShuffleList, apart from the one that battles and replays count on.
extern engine::RandomGenerator rand;

// Below `max`; 0 gives 0. Bounds that leave no number throw std::invalid_argument.
int RandomInt(int max);
// From `min` to below `max`.
int RandomInt(int min, int max);

template <class List>
void ShuffleWith(engine::RandomGenerator& generator, List& list) {
  for (int i = static_cast<int>(list.size()) - 1; i > 0; --i) {
    std::swap(list[static_cast<size_t>(i)], list[static_cast<size_t>(generator.Range(0, i + 1))]);
  }
}
template <class List>
void ShuffleList(List& list) {
  ShuffleWith(rand, list);
}
// With the generator that all rules share.
template <class List>
void Shuffle(List& list) {
  ShuffleWith(engine::Random::Shared(), list);
}

}  // namespace Orvo::QDUtils
