/*
 * Passes one layer name and a run of consecutive orders on to the listed renderers, in list order.
 */
#include "frameworks/core/Utils/GroupRendererSortingByZ.h"

namespace Orvo {

DESCRIBE(GroupRendererSortingByZ) {
  FIELDS(_lstRenderers, _sortingLayerName, _sortingOrder);
}

void GroupRendererSortingByZ::SetSortingOrder(int value) {
  _sortingOrder = value;
  for (engine::Renderer* renderer : _lstRenderers) {
    if (renderer) renderer->SetSortingOrder(_sortingOrder);
    // An empty entry uses up a number too: from 5, three entries with a gap in the middle get 5
    // and 7, and 8 is left.
    ++_sortingOrder;
  }
}

void GroupRendererSortingByZ::SetSortingLayerName(const std::string& value) {
  _sortingLayerName = value;
  for (engine::Renderer* renderer : _lstRenderers) {
    if (renderer) renderer->SetSortingLayer(value);
  }
}

}  // namespace Orvo
