#pragma once

#include "engine/scene/SceneObject.h"

namespace TD {

class Unit;
class Weapon;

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

// At an object of the weapon's picture.
class WeaponTransformShootPoint : public WeaponShootPoint {
  COMPONENT(WeaponTransformShootPoint)
public:
  engine::Vector2 GetPoint(Unit* target) const override;
  void UpdateDt(float dt) override {}

private:
  engine::Ref<engine::SceneObject> _shootPoint;
};

}  // namespace TD
