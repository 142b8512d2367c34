#pragma once

#include "hexgame/Building/BuildingController.h"

namespace Tarnholm {

class BuildingManager;

// While a building is carried over the board: chains to the neighbours that would gain from it there, or it
// from them.
class DropPreview {
public:
  void Show(const BuildingManager& buildings, const BuildingController& dragged,
            const std::vector<HexCoord>& footprint);
  void Clear();

private:
  std::vector<HexCoord> _footprint;
  std::vector<engine::Ref<engine::SceneObject>> _chains;
};

}  // namespace Tarnholm
