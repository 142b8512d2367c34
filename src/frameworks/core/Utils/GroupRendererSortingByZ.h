#pragma once

#include <string>
#include <vector>

#include "engine/graphics/Renderer.h"

namespace Orvo {

// Gives several renderers one layer and orders that follow each other.
class GroupRendererSortingByZ : public engine::Component {
  COMPONENT(GroupRendererSortingByZ)
public:
  // After setting it reads as the first number behind the last renderer's.
  int SortingOrder() const { return _sortingOrder; }
  void SetSortingOrder(int value);
  const std::string& SortingLayerName() const { return _sortingLayerName; }
  void SetSortingLayerName(const std::string& value);

private:
  std::vector<engine::Ref<engine::Renderer>> _lstRenderers;
  std::string _sortingLayerName = "Default";
  int _sortingOrder = 0;
};

}  // namespace Orvo
