#pragma once

#include "TDFramework/Projectiles/ArcProgress.h"
#include "TDFramework/Projectiles/ProjectileFly.h"

namespace TD {

// Over an arc from where it is to its target point, in the same time whatever the distance.
class ArcFly : public ProjectileFly {
public:
  explicit ArcFly(engine::SceneObject* transform) : ProjectileFly(ProjectileFlyType::Arc, transform) {}

  void Start(const FlyConfigure& flyConfigure, const FlyTargetParam& targetParam) override;
  void UpdateDt(float dt) override;

private:
  engine::Vector2 ClampToBounds(engine::Vector2 point) const;

  engine::Vector2 _startPos, _targetPos;
  ArcProgress _progress;
};

}  // namespace TD
