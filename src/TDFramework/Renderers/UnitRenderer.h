#pragma once

#include <string>

#include "TDFramework/Units/UnitController.h"
#include "engine/graphics/Renderer.h"
#include "engine/graphics/Rig.h"
#include "engine/scene/SceneObject.h"

// How units look.

namespace engine {
class SortingGroup;
}  // namespace engine

namespace TD {

class Unit;

class TDRenderer : public engine::Component {
  COMPONENT(TDRenderer)
public:
  virtual void PlayAnim(const std::string& animName) {}
};

enum class Direction { Left, Right };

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

// A fighter drawn by a rig. An attack plays to its end, unless another one starts it again; a stun freezes
// whatever shows.
class BattleSkeletonRenderer : public UnitRenderer {
  COMPONENT(BattleSkeletonRenderer)
public:
  enum class State { None, Idle, Walk, Attack, Victory, Freeze };

  void SetSortingOrder(int order) override;
  void Idle() override { Loop(State::Idle, _idleName); }
  void Walk() override { Loop(State::Walk, _walkName); }
  void Attack(const std::string& animName) override;  // empty: the usual one
  void UpdateDt(float dt) override;
  void Stun(const std::string& animName) override;
  void StopStun() override;

protected:
  void OnDisable() override;
  void Loop(State state, const std::string& clip);

  engine::Ref<engine::SortingGroup> _sortingGroup;
  engine::Ref<engine::RigRenderer> _skeletonAnim;
  std::string _idleName = "idle", _walkName = "move", _attackName = "atk";
  float _lockedTimer = 0;  // seconds in which the attack may not be replaced
  State _state = State::None;
};

// Goes on with the looping clip "idle" once the rig on its object has played its first one.
class StartThenIdle : public engine::Component {
  COMPONENT(StartThenIdle)
protected:
  void OnWake() override;

private:
  void PlayIdle();
};

// A character that dies swells and pops, while a puff of smoke covers it.
class PopDie : public UnitDie {
  COMPONENT(PopDie)
public:
  void Die(Weapon* weaponBy, Projectile* projectileBy, Explosion* explosionBy) override;
  void Reset() override;

protected:
  void OnWake() override;

private:
  engine::Ref<engine::SceneObject> _body;
  std::vector<engine::Ref<engine::SceneObject>> _hidden;  // gone at once, such as the shadow
  std::string _puff;                                      // a visual effect, at its feet
  engine::Vector3 _scale;
};

// Draws what stands lower on the screen in front.
class HeightSorting : public engine::Component {
  COMPONENT(HeightSorting)
protected:
  void OnWake() override;
  void OnUpdate() override;
  virtual void SetOrder(int order) = 0;

private:
  float _y = 0;
};

// The same for a group of renderers: the one on its own object unless another is set.
class IsoSortingGroup : public HeightSorting {
  COMPONENT(IsoSortingGroup)
protected:
  void SetOrder(int order) override;

private:
  engine::Ref<engine::SortingGroup> _sortingGroup;
};

}  // namespace TD
