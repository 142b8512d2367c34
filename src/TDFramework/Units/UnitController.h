#pragma once

#include "engine/scene/SceneObject.h"

namespace TD {

class Unit;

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

}  // namespace TD
