/*
 * Keeps a beam at its weapon's shoot point, aimed at the first target in the weapon's radar list,
 * and completes the flight once the weapon, its living unit or a target is missing.
 */
#include "TDFramework/Projectiles/HitScanFly.h"

#include "TDFramework/Radars/Radar.h"
#include "TDFramework/Units/Unit.h"
#include "TDFramework/Weapons/Weapon.h"
#include "TDFramework/Weapons/WeaponShootPoint.h"

namespace TD {

HitScanFly::HitScanFly(engine::SceneObject* transform, Weapon* weapon)
    : ProjectileFly(ProjectileFlyType::HitScan, transform), _weapon(weapon) {}

void HitScanFly::SetWeapon(Weapon* weapon) {
  _weapon = weapon;
}

void HitScanFly::UpdateDt(float dt) {
  Weapon* weapon = _weapon;
  bool canAim = weapon && weapon->Unit() && weapon->Unit()->IsAlive() && weapon->CanAttack();
  Unit* target = canAim ? weapon->Radar()->LstTarget().front().Get() : nullptr;
  if (!target) return Complete();
  if (weapon->ShootPoint()) MoveTo(weapon->ShootPoint()->GetPoint(target));
  // Position() is read after the move, so the angle is taken from the new place.
  TurnTo(target->GetPosition() - Position());
}

}  // namespace TD
