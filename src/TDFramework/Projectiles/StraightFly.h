/*
 * Declares the flight along a fixed line, set up by Start and advanced by UpdateDt.
 */
#pragma once

#include "TDFramework/Projectiles/ProjectileFly.h"

namespace TD {

class StraightFly : public ProjectileFly {
public:
  explicit StraightFly(engine::SceneObject* transform)
      : ProjectileFly(ProjectileFlyType::Straight, transform) {}

  void Start(const FlyConfigure& flyConfigure, const FlyTargetParam& targetParam) override;
  void UpdateDt(float dt) override;

private:
  // Taken once in Start, so a target that moves isn't followed.
  engine::Vector2 _direction;
};

}  // namespace TD
