/*
 * Moves a weapon to its soldier's hand before each base update.
 */
#include "hexgame/Units/TroopWeaponRenderer.h"

#include "hexgame/Units/TroopSkeletonRenderer.h"

namespace Tarnholm {

DESCRIBE(TroopWeaponRenderer) {
  BASE(WeaponSkeletonRenderer);
}

void TroopWeaponRenderer::UpdateDt(float dt) {
  if (const auto* soldier = GetComponentInParent<TroopSkeletonRenderer>()) {
    Owner()->SetLocalPosition(soldier->HandPosition());
  }
  WeaponSkeletonRenderer::UpdateDt(dt);
  // While the weapon is locked or has a target, its rotation and scale are left as they are.
  if (!_transBody || _lockTimer > 0 || GetTarget()) return;
  _transBody->SetLocalRotation(0);  // ahead
  _transBody->SetLocalScale(1);
}

}  // namespace Tarnholm
