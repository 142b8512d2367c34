#pragma once

#include "engine/scene/SceneObject.h"

namespace TD {

class Unit;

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

}  // namespace TD
