/*
 * Describes the shoot point components and finds where shots begin.
 */
#include "TDFramework/Weapons/WeaponShootPoint.h"

#include "TDFramework/Weapons/Weapon.h"

namespace TD {

DESCRIBE(WeaponShootPoint) {
  FIELDS(_weapon);
}
DESCRIBE(WeaponTransformShootPoint) {
  BASE(WeaponShootPoint);
  FIELDS(_shootPoint);
}

// Without a _shootPoint the component's own object serves; target is ignored.
engine::Vector2 WeaponTransformShootPoint::GetPoint(Unit* target) const {
  return (_shootPoint ? _shootPoint.Get() : Owner())->Position().XY();
}

}  // namespace TD
