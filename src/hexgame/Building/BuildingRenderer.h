#pragma once

#include "TDFramework/Renderers/UnitRenderer.h"

// How buildings look.

namespace engine {
class RigRenderer;
class SortingGroup;
class SpriteRenderer;
}  // namespace engine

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

// Draws a building by a rig, with a skin for each star and, if there is one, for the land (Rock_1_Snow).
// While it is built a building site stands in its place; then it drops onto its tile.
class BuildingSkeletonRenderer : public BuildingRenderer {
  COMPONENT(BuildingSkeletonRenderer)
public:
  bool TrySetSkin(const std::string& skinName);  // false, and no change, if the rig has none of this name

protected:
  void OnWake() override;
  void ApplyStar() override;
  void ApplyConstruction() override;
  void Drop() override;

private:
  void PlayIdle();

  engine::Ref<engine::RigRenderer> _skeletonAnim;
  engine::Ref<engine::SceneObject> _underConstruction;  // the site, with a rig of its own
  engine::Ref<engine::SceneObject> _top;                // kept on the roof
  std::vector<float> _tops;                             // the roof's height, by star
  std::string _idleName = "idle", _dropName = "drop";

  std::string _currentSkinName;
  bool _wasUnderConstruction = false;
};

}  // namespace Tarnholm
