/*
 * Flies along the direction given at the start, and completes only if the flight is set to stop at
 * its target point.
 */
#include "TDFramework/Projectiles/StraightFly.h"

#include "TDFramework/Core/Define.h"

namespace TD {

void StraightFly::Start(const FlyConfigure& flyConfigure, const FlyTargetParam& targetParam) {
  ProjectileFly::Start(flyConfigure, targetParam);
  _direction = targetParam.Direction;
  if (!flyConfigure.LockDirection) TurnTo(_direction);
  _isComplete = false;
}

void StraightFly::UpdateDt(float dt) {
  if (_isComplete) return;
  // Speed 200 at a scale of 0.05 makes 10 units a second, so 0.2 units in 0.02 seconds.
  float step = _flyConfigure.Speed * dt * Define::GlobalSpeedScale;
  if (!_flyConfigure.StopAtTarget) {
    MoveTo(Position() + _direction * step);
  } else if (MoveTowards(_targetParam.TargetPos, _direction, step)) {
    Complete();
  }
}

}  // namespace TD
