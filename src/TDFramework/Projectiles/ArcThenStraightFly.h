#pragma once

#include "TDFramework/Projectiles/ArcProgress.h"
#include "TDFramework/Projectiles/ProjectileFly.h"

namespace TD {

// Over an arc, the longer the farther, and then straight on for ever.
class ArcThenStraightFly : public ProjectileFly {
public:
  explicit ArcThenStraightFly(engine::SceneObject* transform)
      : ProjectileFly(ProjectileFlyType::ArcThenStraight, transform) {}

  void Start(const FlyConfigure& flyConfigure, const FlyTargetParam& targetParam) override;
  void UpdateDt(float dt) override;

private:
  static constexpr float kMinSpeed = 1e-4f;
  static constexpr float kMinArcDist = 0.05f;

  engine::Vector2 _startPos, _targetPos;
  ArcProgress _progress;
  float _speed = 0;
  engine::Vector2 _continueDir;
  bool _isStraight = false;
};

}  // namespace TD
