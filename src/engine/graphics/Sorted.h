#pragma once

#include <string>

#include "engine/scene/Component.h"

namespace engine {

// Base of what has a place in the order in which the world is drawn: by sorting layer, then order, then
// hierarchy.
class Sorted : public Component {
  COMPONENT(Sorted)
public:
  // Layers by name, back to front as the game's sorting_layers.json lists them.
  const std::string& SortingLayer() const { return _sortingLayer; }
  void SetSortingLayer(std::string name);
  int SortingOrder() const { return _sortingOrder; }
  void SetSortingOrder(int order);

protected:
  void OnEnable() override;
  void OnDisable() override;

private:
  friend class RenderQueue;
  virtual bool IsGroup() const = 0;
  virtual bool StandsByItself() const { return false; }

  std::string _sortingLayer = "Default";
  int _sortingOrder = 0;

  // For the queue.
  int _layerIndex = 0;
  int _place = -1;
  int _group = 0;
};

}  // namespace engine
