#pragma once

#include "TDFramework/Weapons/Weapon.h"
#include "engine/scene/SceneObject.h"

// Where a weapon's shots begin, and the patterns in which they leave it.

namespace TD {

class Unit;

// Where a weapon's shots begin.
class WeaponShootPoint : public engine::Component {
  COMPONENT(WeaponShootPoint)
public:
  TD::Weapon* Weapon() const { return _weapon; }

  virtual engine::Vector2 GetPoint(Unit* target) const = 0;  // the target may be none
  virtual void UpdateDt(float dt) = 0;

protected:
  engine::Ref<TD::Weapon> _weapon;
};

// Shots begin at an object of the weapon's picture.
class WeaponTransformShootPoint : public WeaponShootPoint {
  COMPONENT(WeaponTransformShootPoint)
public:
  engine::Vector2 GetPoint(Unit* target) const override;
  void UpdateDt(float dt) override {}

private:
  engine::Ref<engine::SceneObject> _shootPoint;
};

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
