#include "engine/graphics/Renderer.h"

#include "engine/graphics/RenderQueue.h"

namespace engine {

DESCRIBE(Look) {
  FIELDS(Tint, Flash, Grey);
}
DESCRIBE(Renderer) {
  type.Field<Color>("Color", offsetof(Renderer, _look.Tint));
  type.Field<float>("Grey", offsetof(Renderer, _look.Grey));
  type.Field<float>("Flash", offsetof(Renderer, _look.Flash));
  FIELDS(_sortingLayer, _sortingOrder);
}
DESCRIBE(SortingGroup) {
  FIELDS(_sortingLayer, _sortingOrder);
}

void Renderer::SetColor(Color color) {
  _look.Tint = color;
}
void Renderer::SetFlash(float amount) {
  _look.Flash = amount;
}
void Renderer::SetGrey(float amount) {
  _look.Grey = amount;
}

void Renderer::SetSortingLayer(std::string name) {
  if (_sortingLayer == name) return;
  _sortingLayer = std::move(name);
  RenderQueue::NoteOrderChange();
}
void Renderer::SetSortingOrder(int order) {
  if (_sortingOrder == order) return;
  _sortingOrder = order;
  RenderQueue::NoteOrderChange();
}
void Renderer::OnEnable() {
  RenderQueue::Add(this);
}
void Renderer::OnDisable() {
  RenderQueue::Remove(this);
}

void SortingGroup::SetSortingLayer(std::string name) {
  if (_sortingLayer == name) return;
  _sortingLayer = std::move(name);
  RenderQueue::NoteOrderChange();
}
void SortingGroup::SetSortingOrder(int order) {
  if (_sortingOrder == order) return;
  _sortingOrder = order;
  RenderQueue::NoteOrderChange();
}
void SortingGroup::OnEnable() {
  RenderQueue::Add(this);
}
void SortingGroup::OnDisable() {
  RenderQueue::Remove(this);
}

}  // namespace engine
