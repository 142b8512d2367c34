#pragma once

#include "TDFramework/Projectiles/ProjectileFly.h"

namespace TD {

// Stays at its weapon's mouth and points at the nearest target of the weapon, like a beam.
class HitScanFly : public ProjectileFly {
public:
  HitScanFly(engine::SceneObject* transform, Weapon* weapon);

  void SetWeapon(Weapon* weapon);
  void UpdateDt(float dt) override;

private:
  engine::Ref<Weapon> _weapon;
};

}  // namespace TD
