/*
 * Flies in three phases: up an arc to progress 0.5, slowly on around the peak, then down a
 * straight line. While it rises and lingers, the end of the arc follows the target; StartDive then
 * freezes that end. A target that is lost leaves its last position as the goal.
 */
#include "TDFramework/Projectiles/ArcFollowTargetFly.h"

#include <algorithm>

#include "TDFramework/Core/Define.h"
#include "TDFramework/Core/Utils.h"
#include "TDFramework/Units/Unit.h"

namespace TD {

void ArcFollowTargetFly::Start(const FlyConfigure& flyConfigure, const FlyTargetParam& targetParam) {
  ProjectileFly::Start(flyConfigure, targetParam);
  _progress = 0;
  _phase = Phase::ArcUp;
  _target = targetParam.Target;
  _startPos = Position();
  _targetPos = targetParam.TargetPos;
  _speed = std::max(flyConfigure.Speed, 0.0001f) * Define::GlobalSpeedScale;
  _slowTimeLeft = std::max(flyConfigure.ArcSlowDuration, 0.0f);
  _isComplete = false;
  if (engine::Vector2::Distance(_startPos, _targetPos) <= 0.001f) {
    MoveTo(_targetPos);
    Complete();
  } else if (_target && _target->Invisible) {
    Complete();
  }
}

void ArcFollowTargetFly::UpdateDt(float dt) {
  // Lingering can also bring the progress to 1. Ending here keeps Dive from dividing by 1 -
  // _diveStartProgress when that is 0.
  if (_progress >= 1) {
    MoveTo(_targetPos);
    return Complete();
  }
  if (_target && (_target->Invisible || !Target())) _target = nullptr;
  if (_target) _targetPos = _target->GetPosition();
  switch (_phase) {
    case Phase::ArcUp:
      return Rise(dt);
    case Phase::SlowAtPeak:
      return Linger(dt);
    case Phase::Dive:
      return Dive(dt);
  }
}

void ArcFollowTargetFly::Rise(float dt) {
  // Held at the peak, so that a long step can't skip the lingering.
  _progress = std::min(_progress + _speed * dt, 0.5f);
  if (_progress >= 0.5f) _phase = Phase::SlowAtPeak;
  MoveAlongArc();
}

void ArcFollowTargetFly::Linger(float dt) {
  if (dt <= 0) return;
  if (_slowTimeLeft <= 0) return StartDive();
  // Only the slow part of the step counts; what is left of dt is dropped, and the dive begins with
  // the next update.
  float slow = std::min(dt, _slowTimeLeft);
  _slowTimeLeft -= slow;
  _progress += slow * _speed * engine::Clamp01(_flyConfigure.ArcSlowPercentSpeed);
  MoveAlongArc();
  if (_slowTimeLeft <= 0) StartDive();
}

void ArcFollowTargetFly::StartDive() {
  _diveStartPos = _transform->Position();
  // Later moves of the target no longer bend the way.
  _diveTargetPos = _targetPos;
  _diveStartProgress = engine::Clamp01(_progress);
  _phase = Phase::Dive;
}

void ArcFollowTargetFly::Dive(float dt) {
  _progress += _speed * dt;
  float p = engine::Clamp01(_progress);
  if (p >= 1) {
    MoveTo(_diveTargetPos);
    return Complete();
  }
  // Maps the rest of the progress onto the whole line: from a start at 0.5, progress 0.75 is
  // halfway down.
  engine::Vector3 next = engine::Lerp(_diveStartPos, _diveTargetPos,
                                      engine::Clamp01((p - _diveStartProgress) / (1 - _diveStartProgress)));
  TurnTo(next.XY() - Position());
  MoveTo(next);
}

void ArcFollowTargetFly::MoveAlongArc() {
  engine::Vector2 next =
      Utils::CalculateParabola(_startPos, _targetPos, _flyConfigure.ArcHeightY, engine::Clamp01(_progress));
  TurnTo(next - Position());
  MoveTo(next);
}

}  // namespace TD
