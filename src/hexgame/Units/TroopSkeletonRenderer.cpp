/*
 * Dresses a soldier's rig by a list of skin names, tells where his hand is and loops his victory
 * clip. Without a rig the skins are left alone and the hand is at a default point.
 */
#include "hexgame/Units/TroopSkeletonRenderer.h"

#include "engine/graphics/Rig.h"
#include "hexgame/Units/EquipmentInfo.h"

namespace Tarnholm {

DESCRIBE(TroopSkeletonRenderer) {
  BASE(BoardUnitRenderer);
  FIELDS(_winName);
}

void TroopSkeletonRenderer::UpdateSkin(TroopId troopId, const std::vector<EquipmentInfo>& lstEquipment,
                                       int evolveLevel, bool hasHungWeapon) {
  if (!_skeletonAnim) return;
  // His own skin leads the list; an evolve level above 0 picks the one ending in "_1".
  std::vector<std::string> skins{engine::EnumName(troopId) + (evolveLevel > 0 ? "_1" : "")};
  for (const EquipmentInfo& item : lstEquipment) skins.push_back(item.SkinName());
  if (hasHungWeapon) skins.emplace_back("Hung");
  _skeletonAnim->Player().SetSkins(skins);
}

engine::Vector2 TroopSkeletonRenderer::HandPosition() const {
  return _skeletonAnim ? _skeletonAnim->Player().BonePosition("hand") : engine::Vector2();
}

void TroopSkeletonRenderer::PlayVictory() {
  _lockedTimer = 0;
  Loop(State::Victory, _winName);
}

}  // namespace Tarnholm
