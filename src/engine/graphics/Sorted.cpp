/*
 * Keeps the render queue in step with a component: it joins when enabled, leaves when disabled and
 * reports a new layer or order, while setting the same value again costs nothing.
 */
#include "engine/graphics/Sorted.h"

#include "engine/graphics/RenderQueue.h"

namespace engine {

DESCRIBE(Sorted) {
  FIELDS(_sortingLayer, _sortingOrder);
}

void Sorted::SetSortingLayer(std::string name) {
  if (_sortingLayer == name) return;
  _sortingLayer = std::move(name);
  if (IsActiveAndEnabled()) RenderQueue::NoteLayerChange(this);
}

void Sorted::SetSortingOrder(int order) {
  if (_sortingOrder == order) return;
  _sortingOrder = order;
  RenderQueue::NoteOrderChange(this);
}

void Sorted::OnEnable() {
  RenderQueue::Add(this);
}
void Sorted::OnDisable() {
  RenderQueue::Remove(this);
}

}  // namespace engine
