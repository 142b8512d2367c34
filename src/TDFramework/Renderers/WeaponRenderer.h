#pragma once

#include <string>

#include "engine/scene/SceneObject.h"

// How weapons look.

namespace engine {
class RigRenderer;
}  // namespace engine

namespace TD {

class Unit;
class Weapon;

// How a weapon looks. Turns its body to the nearest target, mirrors it towards that side and, if asked to,
// moves it along an ellipse around the unit.
class WeaponRenderer : public engine::Component {
  COMPONENT(WeaponRenderer)
public:
  enum class State { None, Idle, Attack, Reload };

  TD::Weapon* Weapon() const { return _weapon; }
  bool RotateToTarget() const { return _rotateToTarget; }
  void SetRotateToTarget(bool rotate) { _rotateToTarget = rotate; }
  bool IsFlip() const { return _isFlip; }
  void SetFlip(bool flip) { _isFlip = flip; }

  virtual Unit* GetTarget() const;
  virtual void UpdateDt(float dt);
  virtual void Idle() = 0;
  virtual void Attack(const std::string& atkName) = 0;  // an empty name: the default one
  virtual void Reload() {}

protected:
  engine::Ref<TD::Weapon> _weapon;
  bool _rotateToTarget = true;
  bool _isFlip = true;
  engine::Ref<engine::SceneObject> _transBody;
  bool _ellipseMoveWhenRotate = false;
  engine::Vector2 _ellipseRadius{0.15f, 0.25f};
  engine::Vector2 _ellipseCenterOffset;
  engine::Ref<engine::SceneObject> _ellipseCenter;
  State _state = State::None;
  float _lockTimer = 0;  // seconds in which idle and reload are refused
  engine::Vector3 _defaultLocalPos;
  bool _ellipseInit = false;

private:
  void AimAt(engine::Vector2 target);
};

// A weapon drawn by a rig. An attack or reload clip runs to its end; only an attack can cut off an attack.
class WeaponSkeletonRenderer : public WeaponRenderer {
  COMPONENT(WeaponSkeletonRenderer)
public:
  void Idle() override;
  void Attack(const std::string& atkName) override;
  void Reload() override;

protected:
  engine::Ref<engine::RigRenderer> _skeletonAnim;

private:
  void PlayLocked(const std::string& clip);  // once; nothing but an attack cuts it off

  std::string _idleName = "idle", _attackName = "atk", _reloadName = "reload";
};

}  // namespace TD
