/*
 * Keeps one list of the shown layers, in the order they were shown. A flag in each layer makes
 * repeated calls harmless, and the destructor takes it out.
 */
#include "engine/graphics/Layer.h"

#include <algorithm>

namespace engine {

namespace {
std::vector<Layer*>& Shown() {
  // Never freed, so layers that are destroyed at exit still find it.
  static auto& layers = *new std::vector<Layer*>;
  return layers;
}
}  // namespace

const std::vector<Layer*>& Layer::All() {
  return Shown();
}

Layer::~Layer() {
  HideLayer();
}

void Layer::ShowLayer() {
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
