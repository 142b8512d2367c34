#pragma once

#include "TDFramework/Projectiles/ProjectileFly.h"

namespace TD {

// Stays where it was set up.
class ProjectileFlyIdle : public ProjectileFly {
public:
  explicit ProjectileFlyIdle(engine::SceneObject* transform)
      : ProjectileFly(ProjectileFlyType::Idle, transform) {}
  void UpdateDt(float dt) override {}
};

}  // namespace TD
