#pragma once

#include <string>

#include "TDFramework/Units/UnitController.h"
#include "engine/graphics/Rig.h"
#include "engine/scene/SceneObject.h"

// How units look.

namespace engine {
class SortingGroup;
class SpriteRenderer;
struct Sprite;
}  // namespace engine

namespace TD {

class Unit;

class TDRenderer : public engine::Component {
  COMPONENT(TDRenderer)
public:
  virtual void PlayAnim(const std::string& animName) {}
};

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

// A unit drawn by a rig, one clip for each state.
class UnitSkeletonRenderer : public UnitRenderer {
  COMPONENT(UnitSkeletonRenderer)
public:
  void PlayAnim(const std::string& animName) override;  // looping
  void SetTimeScale(float timeScale) override;
  void Appear() override { Show(_appearName, false); }
  void Idle() override { Show(_idleName, true); }
  void Walk() override { Show(_walkName, true); }
  void Attack(const std::string& animName) override;  // the one attack clip, always from its start; then idle
  void TakeDamage() override { Show(_takeDamageName, false); }
  void Die() override { Show(_dieName, false); }

protected:
  void OnWake() override;
  void OnDisable() override { _currentAnim.clear(); }  // the rig begins anew, too

private:
  void Show(const std::string& clip, bool loop);
  void OnClipComplete();

  engine::Ref<engine::RigRenderer> _skeAnim;
  std::string _appearName = "appear", _idleName = "idle", _walkName = "walk", _attackName = "atk";
  std::string _takeDamageName = "hit", _dieName = "die";
  std::string _currentAnim;
};

// A unit with one picture for each state. A state without one keeps the last.
class UnitSpriteRenderer : public UnitRenderer {
  COMPONENT(UnitSpriteRenderer)
public:
  enum class State { Appear, Idle, Walk, Attack, TakeDamage, Die };

  void Appear() override { Show(State::Appear, _sprAppear); }
  void Idle() override { Show(State::Idle, _sprIdle); }
  void Walk() override { Show(State::Walk, _sprWalk); }
  void Attack(const std::string& animName) override { Show(State::Attack, _sprAttack); }
  void TakeDamage() override { Show(State::TakeDamage, _sprTakeDamage); }
  void Die() override { Show(State::Die, _sprDie); }

private:
  void Show(State state, const engine::Sprite* sprite);

  engine::Ref<engine::SpriteRenderer> _spriteRenderer;
  const engine::Sprite* _sprAppear = nullptr;
  const engine::Sprite* _sprIdle = nullptr;
  const engine::Sprite* _sprWalk = nullptr;
  const engine::Sprite* _sprAttack = nullptr;
  const engine::Sprite* _sprDie = nullptr;
  const engine::Sprite* _sprTakeDamage = nullptr;
  State _state = State::Appear;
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

}  // namespace TD
