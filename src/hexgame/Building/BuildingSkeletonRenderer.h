#pragma once

#include "hexgame/Building/BuildingRenderer.h"

namespace engine {
class RigRenderer;
}

namespace Tarnholm {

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
