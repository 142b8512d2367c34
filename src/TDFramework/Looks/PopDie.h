#pragma once

#include "TDFramework/Units/UnitDie.h"

namespace TD {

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
