#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

// What a unit or weapon shows when it is hit.

namespace engine {
class RigRenderer;
class SpriteRenderer;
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

// Tints rigs.
class ColorOnHitSkeleton : public TimedEffectOnHit {
  COMPONENT(ColorOnHitSkeleton)
public:
  ColorOnHitSkeleton() : TimedEffectOnHit(0.25f) {}

protected:
  void Show(bool lit) override;

private:
  std::vector<engine::Ref<engine::RigRenderer>> _skeletons;
  engine::Color _color{1, 0, 0, 1};
};

// Tints sprites.
class ColorOnHitSpr : public TimedEffectOnHit {
  COMPONENT(ColorOnHitSpr)
public:
  ColorOnHitSpr() : TimedEffectOnHit(0.25f) {}

protected:
  void Show(bool lit) override;

private:
  std::vector<engine::Ref<engine::SpriteRenderer>> _sprs;
  engine::Color _color{1, 0, 0, 1};
};

// Lets a rig flash white.
class FlashOnHitSkeleton : public TimedEffectOnHit {
  COMPONENT(FlashOnHitSkeleton)
public:
  FlashOnHitSkeleton() : TimedEffectOnHit(0.2f) {}

protected:
  void Show(bool lit) override;
  void OnDisable() override { Reset(); }

private:
  engine::Ref<engine::RigRenderer> _meshRenderer;
};

// Switches extra sprites on that are drawn over the others.
class FlashOnHitEnableSpr : public TimedEffectOnHit {
  COMPONENT(FlashOnHitEnableSpr)
public:
  FlashOnHitEnableSpr() : TimedEffectOnHit(0.2f) {}

  void GetLstSpriteRenderer();  // takes all below whose names contain "_Flash"
  void EnableFlash() { Show(true); }
  void DisableFlash() { Show(false); }

protected:
  void Show(bool lit) override;
  void OnDisable() override { Reset(); }

private:
  std::vector<engine::Ref<engine::SpriteRenderer>> _spriteRenderers;
};

}  // namespace TD

namespace Corvel {

// Lets sprites flash white.
class FlashOnHit : public TD::TimedEffectOnHit {
  COMPONENT(FlashOnHit)
public:
  FlashOnHit() : TimedEffectOnHit(0.2f) {}

  void GetLstSpriteRenderer();  // takes all below

protected:
  void Show(bool lit) override;
  void OnDisable() override { Reset(); }

private:
  std::vector<engine::Ref<engine::SpriteRenderer>> _spriteRenderers;
};

}  // namespace Corvel

namespace TD {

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
  float _rest =
      0.3f;  // seconds after a hit in which others aren't shown: else it would be white all the time
  double _next = 0;
  engine::Vector3 _scale;
};

}  // namespace TD
