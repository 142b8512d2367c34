#pragma once

#include "TDFramework/Weapons/Weapon.h"

namespace TD {

// The patterns in which a ranged weapon shoots.
struct WeaponMultiShootUtil {
  // One shot each at several targets of the radar.
  static void ShootMultiTarget(Weapon& weapon, FindTargetStrategy strategy);
  // A fan around the way to one target, or straight ahead without one.
  static void ShootCone(Weapon& weapon, FindTargetStrategy strategy);
  // From above, spread over half the radar's range.
  static void ShootRain(Weapon& weapon);
};

}  // namespace TD
