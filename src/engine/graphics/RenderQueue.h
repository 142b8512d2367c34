#pragma once

#include <cstdint>

#include "engine/graphics/Renderer.h"

namespace engine {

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

}  // namespace engine
