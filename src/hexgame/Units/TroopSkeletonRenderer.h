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
  // The items' skins lie over his own. What has no skin isn't seen. With a weapon hung on his hand he himself
  // shows none.
  void UpdateSkin(TroopId troopId, const std::vector<EquipmentInfo>& lstEquipment, int evolveLevel,
                  bool hasHungWeapon);
  engine::Vector2 HandPosition() const;  // in this object's space
  void PlayVictory();

private:
  std::string _winName = "win";
};

}  // namespace Tarnholm
