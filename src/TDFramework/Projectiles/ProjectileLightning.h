#pragma once

#include "TDFramework/Projectiles/Projectile.h"

namespace TD {

// A bolt that is drawn from its start to its target point. It never bounces.
class ProjectileLightning : public Projectile {
  COMPONENT(ProjectileLightning)
public:
  void Setup(std::shared_ptr<ProjectileData> data, const FlyTargetParam& param, Unit* source,
             Weapon* weaponSource) override;

protected:
  bool CanUseBounce() const override { return false; }

private:
  engine::Ref<engine::SceneObject> _startObject, _endObject;
};

}  // namespace TD
