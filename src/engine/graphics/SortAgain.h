#pragma once

#include <algorithm>
#include <vector>

namespace engine {

// Sorts a list that was in order before a few of its members changed: much faster then than sorting it anew.
// Equal ones keep their order.
template <class T, class Before>
void SortAgain(std::vector<T>& list, Before isBefore) {
  std::size_t steps = 0, most = 16 * list.size();
  for (std::size_t i = 1; i < list.size(); ++i) {
    if (!isBefore(list[i], list[i - 1])) continue;
    T moved = list[i];
    std::size_t to = i;
    for (; to > 0 && isBefore(moved, list[to - 1]); --to, ++steps) list[to] = list[to - 1];
    list[to] = moved;
    if (steps > most) return std::stable_sort(list.begin(), list.end(), isBefore);
  }
}

}  // namespace engine
