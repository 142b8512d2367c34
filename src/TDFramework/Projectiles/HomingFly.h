#pragma once

#include "TDFramework/Projectiles/ProjectileFly.h"

namespace TD {

// After its target, wherever that goes. Ends when the target dies.
class HomingFly : public ProjectileFly {
public:
  explicit HomingFly(engine::SceneObject* transform) : ProjectileFly(ProjectileFlyType::Homing, transform) {}

  void UpdateDt(float dt) override;
};

}  // namespace TD
