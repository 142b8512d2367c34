#pragma once

#include "engine/graphics/Sorted.h"

namespace engine {

// Draws all renderers below as one, at this place in the order.
class SortingGroup : public Sorted {
  COMPONENT(SortingGroup)
private:
  bool IsGroup() const override { return true; }
  bool StandsByItself() const override { return _standsByItself; }

  bool _standsByItself = false;  // not where the group around it does: a bar above all fighters
};

}  // namespace engine
