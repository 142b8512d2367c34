#pragma once

#include "engine/graphics/Sorted.h"

namespace engine {

// Draws all renderers below as one, at this place in the order.
class SortingGroup : public Sorted {
  COMPONENT(SortingGroup)
private:
  bool IsGroup() const override { return true; }
  bool StandsInWorld() const override { return _sortAtRoot; }

  bool _sortAtRoot = false;  // leaves the groups around it: what is to be seen above everything else
};

}  // namespace engine
