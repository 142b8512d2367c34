/*
 * Flies an arc at a speed measured in distance, then goes straight on without completing by
 * itself. Start turns the speed into progress a second and chooses the later direction; UpdateDt
 * switches to the straight part once the arc is done.
 */
#include "TDFramework/Projectiles/ArcThenStraightFly.h"

#include <algorithm>

#include "TDFramework/Core/Define.h"
#include "TDFramework/Core/Utils.h"

namespace TD {

void ArcThenStraightFly::Start(const FlyConfigure& flyConfigure, const FlyTargetParam& targetParam) {
  ProjectileFly::Start(flyConfigure, targetParam);
  _isStraight = false;
  _startPos = Position();
  _targetPos = targetParam.TargetPos;
  _speed = std::max(flyConfigure.Speed, kMinSpeed) * Define::GlobalSpeedScale;

  engine::Vector2 way = _targetPos - _startPos;
  float distance = way.Length();
  // Keeps the division below away from 0. A way with almost no length has no usable direction, so
  // it goes along positive x.
  if (distance < kMinArcDist) {
    distance = kMinArcDist;
    way = way.LengthSquared() < 1e-8f ? engine::Vector2{distance, 0} : way / way.Length() * distance;
    _targetPos = _startPos + way;
  }
  // A speed of 4 over a distance of 8 gives 0.5 a second, measured along the straight line between
  // the ends.
  _progress.Start(flyConfigure, _speed / distance);
  _continueDir = flyConfigure.ArcContinueDirect.LengthSquared() > 1e-8f
                     ? flyConfigure.ArcContinueDirect.Normalized()
                     : way.Normalized();
}

void ArcThenStraightFly::UpdateDt(float dt) {
  if (_isStraight) {
    if (_continueDir == engine::Vector2() || dt <= 0) return;
    TurnTo(_continueDir);
    MoveTo(_transform->Position() + _continueDir * (_speed * dt));
    return;
  }
  _progress.Advance(dt);
  if (_progress.IsComplete()) {
    MoveTo(_targetPos);
    _isStraight = true;
    return;
  }
  engine::Vector2 next =
      Utils::CalculateParabola(_startPos, _targetPos, _flyConfigure.ArcHeightY, _progress.Value());
  TurnTo(next - Position());
  MoveTo(next);
}

}  // namespace TD
