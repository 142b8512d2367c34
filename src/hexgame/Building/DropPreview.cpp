/*
 * Shows who would help whom if the dragged building were dropped here. Show looks at the
 * neighbours of each covered cell, draws a chain for each pair that matches and keeps it in
 * _chains until Clear destroys it.
 */
#include "hexgame/Building/DropPreview.h"

#include <algorithm>

#include "engine/tween/Tween.h"
#include "hexgame/Building/BuildingBuffVisualComponent.h"
#include "hexgame/Building/BuildingManager.h"

namespace Tarnholm {

void DropPreview::Show(const BuildingManager& buildings, const BuildingController& dragged,
                       const std::vector<HexCoord>& footprint) {
  // The same cells again keep their chains, so neighbours are not punched anew. Another building
  // over the same cells needs a Clear first.
  if (footprint == _footprint) return;
  Clear();
  _footprint = footprint;
  std::vector<const BuildingController*> linked;
  auto link = [&](const BuildingController& from, HexCoord fromCell, const BuildingController& to,
                  HexCoord toCell) {
    const BuildingBuffVisualComponent* visual = from.BuffVisual();
    if (!visual || !visual->Helps(to)) return false;
    _chains.push_back(visual->DrawChain(fromCell, toCell, buildings.Owner()));
    return true;
  };
  for (HexCoord cell : footprint) {
    for (HexCoord near : cell.GetNeighbors()) {
      const BuildingController* other = buildings.TryGetBuildingAt(near);
      // A neighbour that touches several cells gets one chain.
      if (!other || std::find(linked.begin(), linked.end(), other) != linked.end()) continue;
      // The neighbour's help is only asked for if the dragged building gives none.
      if (!link(dragged, cell, *other, near) && !link(*other, near, dragged, cell)) continue;
      linked.push_back(other);
      engine::PunchScale(other->Owner(), {0.15f, 0.15f}, 0.3f, 4);
    }
  }
}

void DropPreview::Clear() {
  _footprint.clear();
  for (const engine::Ref<engine::SceneObject>& chain : _chains) {
    if (chain) engine::Destroy(chain);
  }
  _chains.clear();
}

}  // namespace Tarnholm
