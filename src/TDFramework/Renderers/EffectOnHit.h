#pragma once

#include "engine/scene/SceneObject.h"

namespace TD {

class Weapon;
class Projectile;
class Explosion;

// The short reaction of a unit or weapon to a hit.
class EffectOnHit : public engine::Component {
  COMPONENT(EffectOnHit)
public:
  virtual void PlayEffect(Weapon* weaponBy, Projectile* projectileBy, Explosion* explosionBy) = 0;
  virtual void UpdateDt(float dt) = 0;
  virtual void Reset() = 0;  // back to normal at once
};

}  // namespace TD
