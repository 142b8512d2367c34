/*
 * Fits the fighters' rigs to what the units do. The walk clip is timed to the unit's speed, a
 * soldier's skins are put together from his troop and his items, and a hung weapon follows his
 * hand bone. The weapon looks up the soldier's renderer among its parents on each update, so it
 * has to hang below him.
 */
#include "hexgame/Units/BoardUnitRenderer.h"

#include "TDFramework/Core/CombatMath.h"
#include "TDFramework/Units/Unit.h"
#include "engine/graphics/Rig.h"
#include "hexgame/Units/TroopController.h"

namespace Tarnholm {

DESCRIBE(BoardUnitRenderer) {
  BASE(BattleSkeletonRenderer);
  FIELDS(_pace);
}
DESCRIBE(EnemySkeletonRenderer) {
  BASE(BoardUnitRenderer);
}
DESCRIBE(TroopWeaponRenderer) {
  BASE(WeaponSkeletonRenderer);
}
DESCRIBE(TroopSkeletonRenderer) {
  BASE(BoardUnitRenderer);
  FIELDS(_winName);
}

void BoardUnitRenderer::UpdateDt(float dt) {
  BattleSkeletonRenderer::UpdateDt(dt);
  if (!_skeletonAnim || !_unit || _state == State::Freeze) return;
  bool walks = _state == State::Walk && _pace > 0;
  // With a scaled speed of 3 and a pace of 2 the clip runs at 1.5. The other states go back to 1,
  // or an attack would keep the walk's speed.
  _skeletonAnim->Player().Speed = walks ? _unit->GetSpeed() * TD::Define::GlobalSpeedScale / _pace : 1;
}

void TroopWeaponRenderer::UpdateDt(float dt) {
  if (const auto* soldier = GetComponentInParent<TroopSkeletonRenderer>()) {
    // Placed before the base update, which then works from the hand's present position.
    Owner()->SetLocalPosition(soldier->HandPosition());
  }
  WeaponSkeletonRenderer::UpdateDt(dt);
  if (!_transBody || _lockTimer > 0 || GetTarget()) return;
  _transBody->SetLocalRotation(0);  // ahead
  _transBody->SetLocalScale(1);
}

void TroopSkeletonRenderer::UpdateSkin(TroopId troopId, const std::vector<EquipmentInfo>& lstEquipment,
                                       int evolveLevel, bool hasHungWeapon) {
  if (!_skeletonAnim) return;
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
