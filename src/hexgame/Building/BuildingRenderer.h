#pragma once

#include "TDFramework/Renderers/UnitRenderer.h"

namespace engine {
class SortingGroup;
}

namespace Tarnholm {

class BuildingController;

// A building's look follows its star and whether it is being built. What the combat core asks of fighters
// (walk, attack, die) means nothing to it.
class BuildingRenderer : public TD::UnitRenderer {
  COMPONENT(BuildingRenderer)
public:
  void SetSortingOrder(int order) override;
  void SetSortingLayer(const std::string& sortingLayer);  // an empty one changes nothing

protected:
  void OnWake() override;
  void OnEnable() override;
  void OnDisable() override;

  virtual void ApplyStar() {}
  virtual void ApplyConstruction() {}
  virtual void Drop() {}

  engine::Ref<BuildingController> _building;

private:
  engine::Ref<engine::SortingGroup> _sortingGroup;  // none: each part for itself
};

}  // namespace Tarnholm
