#pragma once

#include "engine/scene/SceneObject.h"

// What a unit or weapon shows when it is hit.

namespace engine {
class RigRenderer;
}  // namespace engine

namespace TD {

class Explosion;
class Projectile;
class Weapon;

// The short reaction of a unit or weapon to a hit.
class EffectOnHit : public engine::Component {
  COMPONENT(EffectOnHit)
public:
  virtual void PlayEffect(Weapon* weaponBy, Projectile* projectileBy, Explosion* explosionBy) = 0;
  virtual void UpdateDt(float dt) = 0;
  virtual void Reset() = 0;  // back to normal at once
};

// Base of those that show something for a moment after each hit.
class TimedEffectOnHit : public EffectOnHit {
  COMPONENT(TimedEffectOnHit)
public:
  float Duration() const { return _duration; }
  void SetDuration(float seconds) { _duration = seconds; }

  void PlayEffect(Weapon* weaponBy, Projectile* projectileBy, Explosion* explosionBy) override;
  void UpdateDt(float dt) override;
  void Reset() override { Show(false); }

protected:
  explicit TimedEffectOnHit(float duration) : _duration(duration) {}
  virtual void Show(bool lit) = 0;

private:
  float _duration;
  float _timer = 0;
};

// A hit lets a character flash white and squash.
class HitBounce : public TimedEffectOnHit {
  COMPONENT(HitBounce)
public:
  HitBounce() : TimedEffectOnHit(0.08f) {}

  void PlayEffect(Weapon* weaponBy, Projectile* projectileBy, Explosion* explosionBy) override;

protected:
  void OnWake() override;
  void OnDisable() override;
  void Show(bool lit) override;

private:
  engine::Ref<engine::RigRenderer> _body;
  float _squash = 0.2f;  // that much flatter, and wider
  float _flash = 0.5f;   // how white it gets
  // Seconds after a hit in which others aren't shown: else it would be white all the time.
  float _rest = 0.3f;
  double _next = 0;
  engine::Vector3 _scale;
};

}  // namespace TD
