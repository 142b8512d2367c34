#pragma once

#include "TDFramework/Units/UnitDie.h"

namespace Quillora {

// A character that dies swells and pops, while a puff of smoke covers it.
class PopDie : public TD::UnitDie {
  COMPONENT(PopDie)
public:
  void Die(TD::Weapon* weaponBy, TD::Projectile* projectileBy, TD::Explosion* explosionBy) override;
  void Reset() override;

protected:
  void OnWake() override;

private:
  engine::Ref<engine::SceneObject> _body;
  std::vector<engine::Ref<engine::SceneObject>> _hidden;  // gone at once, such as the shadow
  std::string _puff;                                      // a visual effect, at its feet
  engine::Vector3 _scale;
};

}  // namespace Quillora
