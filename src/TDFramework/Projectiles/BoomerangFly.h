#pragma once

#include "TDFramework/Projectiles/ProjectileFly.h"

namespace TD {

// Past its target point, a moment there, and back to where it began.
class BoomerangFly : public ProjectileFly {
public:
  explicit BoomerangFly(engine::SceneObject* transform)
      : ProjectileFly(ProjectileFlyType::Boomerang, transform) {}

  void Start(const FlyConfigure& flyConfigure, const FlyTargetParam& targetParam) override;
  void UpdateDt(float dt) override;

private:
  void TurnBack();
  void Spin(float dt);

  engine::Vector2 _direction, _startPos, _peakPos;
  bool _isReturning = false;
  bool _isWaitingAtPeak = false;
  float _waitTimer = 0;
  int _spinDir = 1;
};

}  // namespace TD
