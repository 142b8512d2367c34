/*
 * Turns an object's height into its drawing order, on waking and whenever y has changed, and hands
 * it to a sorting group or a single renderer.
 */
#include "TDFramework/Renderers/IsoSorting.h"

#include "engine/graphics/Renderer.h"

namespace TD {

DESCRIBE(HeightSorting) {}
DESCRIBE(IsoSortingGroup) {
  BASE(HeightSorting);
  FIELDS(_sortingGroup);
}
DESCRIBE(IsoSorting) {
  BASE(HeightSorting);
  FIELDS(_renderer);
}

void HeightSorting::OnWake() {
  _y = Owner()->Position().y;
  // Negated, so that lower means in front: y 1.5 gives -150, y -2 gives 200. Heights less than
  // 0.01 apart can share an order.
  SetOrder(-engine::ToInt32(_y * 100));
}

void HeightSorting::OnUpdate() {
  if (Owner()->Position().y != _y) HeightSorting::OnWake();
}

void IsoSortingGroup::SetOrder(int order) {
  if (!_sortingGroup) _sortingGroup = GetComponent<engine::SortingGroup>();
  if (_sortingGroup) _sortingGroup->SetSortingOrder(order);
}

void IsoSorting::SetOrder(int order) {
  if (!_renderer) _renderer = GetComponent<engine::Renderer>();
  if (_renderer) _renderer->SetSortingOrder(order);
}

}  // namespace TD
