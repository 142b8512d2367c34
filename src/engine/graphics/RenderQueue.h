#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/graphics/Renderer.h"

namespace engine {

// All enabled renderers, back to front: by sorting layer, order and place in the hierarchy. What lies below a
// sorting group stands together at the group's place. Sorted anew only when something of that has changed.
class RenderQueue {
public:
  static void Add(Renderer* renderer);
  static void Remove(Renderer* renderer);
  static void Add(SortingGroup* group);
  static void Remove(SortingGroup* group);
  static void NoteOrderChange();

  // Those whose object's layer has its bit in the mask.
  static void Draw(DrawList& list, uint32_t layerMask);
};

}  // namespace engine
