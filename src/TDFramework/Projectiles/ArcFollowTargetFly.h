#pragma once

#include "TDFramework/Projectiles/ProjectileFly.h"

namespace TD {

// Rises on an arc that bends after its target, lingers at the peak, and dives to where the target is then.
class ArcFollowTargetFly : public ProjectileFly {
public:
  explicit ArcFollowTargetFly(engine::SceneObject* transform)
      : ProjectileFly(ProjectileFlyType::ArcFollowTarget, transform) {}

  void Start(const FlyConfigure& flyConfigure, const FlyTargetParam& targetParam) override;
  void UpdateDt(float dt) override;

private:
  enum class Phase { ArcUp, SlowAtPeak, Dive };

  void Rise(float dt);
  void Linger(float dt);
  void Dive(float dt);
  void MoveAlongArc();
  void StartDive();

  engine::Vector2 _startPos, _targetPos;
  engine::Ref<Unit> _target;
  Phase _phase = Phase::ArcUp;
  float _progress = 0;
  float _speed = 0;
  float _slowTimeLeft = 0;
  engine::Vector3 _diveStartPos, _diveTargetPos;
  float _diveStartProgress = 0.5f;
};

}  // namespace TD
