/*
 * Flies an arc by progress from 0 to 1 instead of by distance. Start fixes both ends, UpdateDt
 * advances the progress and places the object on the parabola, and bounds may clamp the point or
 * end the flight early.
 */
#include "TDFramework/Projectiles/ArcFly.h"

#include <algorithm>

#include "TDFramework/Core/Define.h"
#include "TDFramework/Core/Utils.h"

namespace TD {

void ArcFly::Start(const FlyConfigure& flyConfigure, const FlyTargetParam& targetParam) {
  ProjectileFly::Start(flyConfigure, targetParam);
  _startPos = Position();
  _targetPos = targetParam.TargetPos;
  // Speed is progress a second: at 0.5, with a global scale of 1 and no lingering, any arc takes 2
  // seconds.
  _progress.Start(flyConfigure, std::max(flyConfigure.Speed, 0.0001f) * Define::GlobalSpeedScale);
  _isComplete = false;
  if (engine::Vector2::Distance(_startPos, _targetPos) > 0.001f) return;
  MoveTo(ClampToBounds(_targetPos));
  // UpdateDt looks at the progress, so it must be full for a finished flight to stay still.
  _progress.Complete();
  Complete();
}

void ArcFly::UpdateDt(float dt) {
  if (_progress.IsComplete()) return;
  _progress.Advance(dt);
  if (_progress.IsComplete()) {
    MoveTo(ClampToBounds(_targetPos));
    return Complete();
  }
  engine::Vector2 next =
      Utils::CalculateParabola(_startPos, _targetPos, _flyConfigure.ArcHeightY, _progress.Value());
  engine::Vector2 inside = ClampToBounds(next);
  // A point that clamping has changed lies outside the bounds.
  bool stops = _stopWhenHitBounds && inside != next;
  if (stops || !_flyConfigure.LockDirection) TurnTo(inside - Position());
  MoveTo(inside);
  if (!stops) return;
  _progress.Complete();
  Complete();
}

engine::Vector2 ArcFly::ClampToBounds(engine::Vector2 point) const {
  if (!_useBounds) return point;
  return {std::min(std::max(point.x, _boundsRect.x), _boundsRect.Right()),
          std::min(std::max(point.y, _boundsRect.y), _boundsRect.Top())};
}

}  // namespace TD
