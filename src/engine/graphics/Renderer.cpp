/*
 * Connects sorted components with the RenderQueue: they join it when enabled, leave it when
 * disabled, and report changes of layer or order. Layers are kept apart from that, in a list in
 * the order in which they were shown.
 */
#include "engine/graphics/Renderer.h"

#include <algorithm>

#include "engine/inner/Composer.h"

namespace engine {

DESCRIBE(Sorted) {
  FIELDS(_sortingLayer, _sortingOrder);
}
DESCRIBE(SortingGroup) {
  BASE(Sorted);
  FIELDS(_standsByItself);
}
DESCRIBE(Renderer) {
  BASE(Sorted);
  PARTS(_look);
}

namespace {

std::vector<Layer*>& Shown() {
  static auto& layers = *new std::vector<Layer*>;
  return layers;
}

}  // namespace

// Classes with a look list its fields as their own.
DESCRIBE(Look) {
  type.AddFields({{"Color", &TypeOf<Color>, offsetof(Look, Tint)}});
  FIELDS(Grey, Flash);
}

void Sorted::SetSortingLayer(std::string name) {
  if (_sortingLayer == name) return;
  _sortingLayer = std::move(name);
  // While disabled, just the name is stored; RenderQueue::Add looks it up on enabling.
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

const std::vector<Layer*>& Layer::All() {
  return Shown();
}

Layer::~Layer() {
  HideLayer();
}

void Layer::ShowLayer() {
  // Showing a shown layer neither lists it twice nor moves it to the top; it has to be hidden
  // first for that.
  if (_shown) return;
  _shown = true;
  Shown().push_back(this);
}

void Layer::HideLayer() {
  if (!_shown) return;
  _shown = false;
  std::erase(Shown(), this);
}

}  // namespace engine
