#pragma once

#include "TDFramework/Renderers/HitEffects.h"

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
