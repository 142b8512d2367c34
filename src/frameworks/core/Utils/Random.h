#pragma once

#include <stack>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/Random.h"

namespace Orvo::QDUtils {

// The generator behind RandomInt and ShuffleList, apart from the one that battles and replays count on.
extern engine::RandomGenerator rand;
// Makes every random number of this process follow from one seed.
void FixAllRandom(uint64_t seed);

// Below `max`; 0 gives 0. Bounds that leave no number throw std::invalid_argument.
int RandomInt(int max);
// From `min` to below `max`.
int RandomInt(int min, int max);
// The same, but `min` if it is not below `max`.
int GetRandomFormDistance(int min, int max);
// "5-10" gives 5 to 9; what is no such text is logged and gives 0.
int GetRandomFormDistance(std::string_view str, const std::vector<std::string_view>& split = {"-"});

// Returns the origin whatever it is given.
inline engine::Vector3 RandomPositionAroundPos(engine::Vector3 curPos, float radius) {
  return {};
}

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
// Shuffles with the generator that all rules share.
template <class List>
void Shuffle(List& list) {
  ShuffleWith(engine::Random::Shared(), list);
}

// Highest first, for short lists. `isHigher(a, b)`: a ranks above b.
template <class List, class IsHigher>
void BubbleSort(List& list, IsHigher isHigher) {
  for (size_t i = list.size(); i-- > 1;) {
    for (size_t j = 0; j < i; ++j) {
      if (isHigher(list[i], list[j])) std::swap(list[i], list[j]);
    }
  }
}

template <class T>
std::stack<T> CloneStack(const std::stack<T>& original) {
  return original;
}

}  // namespace Orvo::QDUtils
