#pragma once

#include "TDFramework/Renderers/TDRenderer.h"

namespace TD {

class Unit;

enum class Direction { Left, Right };
DESCRIBED_ENUM(Direction)

// How a unit looks. It is asked for states again and again, often every frame; one that shows already is
// ignored. Stands on an object of its own below the unit: turning sets that object's whole scale.
class UnitRenderer : public TDRenderer {
  COMPONENT(UnitRenderer)
public:
  TD::Unit* Unit() const { return _unit; }
  void SetUnit(TD::Unit* unit);  // the unit does it itself
  TD::Direction Direction() const { return _direction; }

  virtual void Init(engine::Object* param) {}
  virtual void SetSortingOrder(int order) {}
  virtual void Rotate(TD::Direction direction);
  virtual void Rotate(engine::Vector2 direction);  // straight up or down changes nothing
  virtual void Rotate(int dir);
  virtual void SetTimeScale(float timeScale) {}
  virtual void Appear() {}
  virtual void Idle() {}
  virtual void Walk() {}
  virtual void Attack(const std::string& animName) {}
  virtual void TakeDamage() {}
  virtual void Die() {}
  virtual void UpdateDt(float dt) {}
  virtual void Stun(const std::string& animName) {}  // every frame of a stun
  virtual void StopStun() {}

protected:
  engine::Ref<TD::Unit> _unit;
  TD::Direction _direction = TD::Direction::Right;
};

}  // namespace TD
