#pragma once

#include "engine/scene/SceneObject.h"

namespace TD {

class Unit;
class Weapon;
class Projectile;
class Explosion;

// The time that a dead unit lies on the field before it is deleted.
class UnitDie : public engine::Component {
  COMPONENT(UnitDie)
public:
  void SetUnit(Unit* unit);  // the unit does it itself
  float DieTime() const { return _dieTime; }
  void SetDieTime(float seconds) { _dieTime = seconds; }

  // For derived ones: it has died by these.
  virtual void Die(Weapon* weaponBy, Projectile* projectileBy, Explosion* explosionBy) {}
  virtual void UpdateDt(float dt);
  virtual void Reset() { _timer = 0; }

private:
  engine::Ref<Unit> _unit;
  float _dieTime = 0;  // 0: it lies there until the game deletes it
  bool _deleteWhenComplete = true;
  float _timer = 0;
};

}  // namespace TD
