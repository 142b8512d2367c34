#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {
class Renderer;
class SortingGroup;
}  // namespace engine

namespace TD {

// Draws what stands lower on the screen in front.
class HeightSorting : public engine::Component {
  COMPONENT(HeightSorting)
protected:
  void OnWake() override;
  void OnUpdate() override;
  virtual void SetOrder(int order) = 0;

private:
  float _y = 0;
};

// For a group of renderers; the one on its object unless another is set.
class IsoSortingGroup : public HeightSorting {
  COMPONENT(IsoSortingGroup)
protected:
  void SetOrder(int order) override;

private:
  engine::Ref<engine::SortingGroup> _sortingGroup;
};

// For a single one.
class IsoSorting : public HeightSorting {
  COMPONENT(IsoSorting)
protected:
  void SetOrder(int order) override;

private:
  engine::Ref<engine::Renderer> _renderer;
};

}  // namespace TD
