#pragma once

#include <algorithm>
#include <cstdint>
#include <vector>

#include "engine/base/Math.h"
#include "engine/graphics/Renderer.h"

// How a frame is put together from all that is visible.

namespace engine {

class DrawList;

// All enabled renderers, back to front. What lies below a sorting group stands together at the group's place.
// Only what has changed since the last frame costs time.
class RenderQueue {
public:
  static void Add(Sorted* one);
  static void Remove(Sorted* one);
  static void NoteLayerChange(Sorted* one);
  static void NoteOrderChange(Sorted* one);

  // Those whose object's layer has its bit in the mask.
  static void Draw(DrawList& list, uint32_t layerMask);

private:
  static constexpr int PlaceBits = 24;
  struct Standing;
  struct Entry;
  struct State;
  static State& Here();
  static uint64_t KeyOf(const Sorted& one);
  static bool IsBefore(Standing a, Standing b);
  static void ReadHierarchy();
  static void Sort();
  static bool SortByCounting();
};

// Puts a frame together: what each camera sees, its overlays, the canvases; first into render targets, then
// on the screen.
void ComposeFrame(DrawList& list, Vector2 screenSize);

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
