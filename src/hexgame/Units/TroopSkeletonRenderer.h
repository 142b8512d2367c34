#pragma once

#include <vector>

#include "hexgame/Config/TroopIds.h"
#include "hexgame/Units/BoardUnitRenderer.h"

namespace Tarnholm {

struct EquipmentInfo;

// A soldier with all that he wears.
class TroopSkeletonRenderer : public BoardUnitRenderer {
  COMPONENT(TroopSkeletonRenderer)
public:
  // The items' skins lie over his own. What has no skin isn't seen.
  void UpdateSkin(TroopId troopId, const std::vector<EquipmentInfo>& lstEquipment, int evolveLevel);
  void PlayVictory();

private:
  std::string _winName = "win";
};

}  // namespace Tarnholm
