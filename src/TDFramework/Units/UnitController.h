#pragma once

#include "engine/scene/SceneObject.h"

// What a unit does while it lives, appears and lies dead.

namespace TD {

class Explosion;
class Projectile;
class Unit;
class Weapon;

// Decides where a unit goes and what it does. Games derive theirs.
class UnitController : public engine::Component {
  COMPONENT(UnitController)
public:
  bool Pause = false;

  TD::Unit* Unit() const { return _unit; }
  void SetUnit(TD::Unit* unit);                              // the unit does it itself
  bool ContinueWhenDie() const { return _continueWhenDie; }  // goes on while the unit lies dead
  void SetContinueWhenDie(bool go) { _continueWhenDie = go; }

  virtual void Init(engine::Object* param) {}
  virtual void Play() {}  // the unit has started
  virtual void UpdateDT(float dt) = 0;
  virtual void ApplyControlled(bool isControlled) { Pause = isControlled; }  // somebody else moves the unit
  virtual void Reset() {}                                                    // back to the pool

protected:
  engine::Ref<TD::Unit> _unit;
  bool _continueWhenDie = false;
};

// The time in which a unit that has just started only appears. It can already be hit.
class UnitAppear : public engine::Component {
  COMPONENT(UnitAppear)
public:
  void SetUnit(Unit* unit);  // the unit does it itself
  virtual void UpdateDt(float dt);
  virtual bool IsComplete() const { return _appearTime <= _timer; }
  virtual void Reset() { _timer = 0; }

private:
  engine::Ref<Unit> _unit;
  float _appearTime = 0;
  float _timer = 0;
};

// The time that a dead unit lies on the field before it is deleted.
class UnitDie : public engine::Component {
  COMPONENT(UnitDie)
public:
  void SetUnit(Unit* unit);  // the unit does it itself
  float DieTime() const { return _dieTime; }
  void SetDieTime(float seconds) { _dieTime = seconds; }

  // For derived classes: what has killed the unit.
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
