#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {
class Renderer;
class SortingGroup;
}  // namespace engine

namespace TD {

// Draws what stands lower on the screen in front, for a group of renderers...
class IsoSortingGroup : public engine::Component {
  COMPONENT(IsoSortingGroup)
protected:
  void OnWake() override;
  void OnUpdate() override;

private:
  engine::Ref<engine::SortingGroup> _sortingGroup;  // none: the one on its object
  float _y = 0;
};

// ...and for a single one.
class IsoSorting : public engine::Component {
  COMPONENT(IsoSorting)
protected:
  void OnWake() override;
  void OnUpdate() override;

private:
  engine::Ref<engine::Renderer> _renderer;
  float _y = 0;
};

}  // namespace TD
