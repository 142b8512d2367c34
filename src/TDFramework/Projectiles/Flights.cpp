/*
 * Moves objects along their ways, one class for each kind of flight. Start stores the
 * configuration through the base class and prepares the way; UpdateDt then moves the object by one
 * step and calls Complete when the flight ends. The arcs go by progress from 0 to 1, which
 * ArcProgress counts for two of them, while the others step by distance or follow a unit. A
 * straight flight without StopAtTarget and the straight part after an arc have no end of their
 * own.
 */
#include "TDFramework/Projectiles/Flights.h"

#include <algorithm>

#include "TDFramework/Core/CombatMath.h"
#include "TDFramework/Radars/Radar.h"
#include "TDFramework/Units/Unit.h"
#include "TDFramework/Weapons/Weapon.h"
#include "TDFramework/Weapons/WeaponShooting.h"

namespace TD {

// A negative duration counts as no lingering, and the slow scale is held between 0 and 1, so
// lingering can neither speed the flight up nor turn it back.
void ArcProgress::Start(const FlyConfigure& flyConfigure, float perSecond) {
  _progress = 0;
  _speed = perSecond;
  _slowScale = engine::Clamp01(flyConfigure.ArcSlowPercentSpeed);
  _slowTimeLeft = std::max(flyConfigure.ArcSlowDuration, 0.0f);
}

void ArcProgress::Advance(float dt) {
  if (_progress < 0.5f) {
    // The lower limit on the speed avoids a division by 0.
    float timeToPeak = (0.5f - _progress) / std::max(_speed, 1e-5f);
    if (dt < timeToPeak) {
      _progress += _speed * dt;
      return;
    }
    _progress = 0.5f;
    // Only the time after the peak is left to be shared between lingering and normal speed.
    dt -= timeToPeak;
  }
  float slow = std::min(dt, _slowTimeLeft);
  _slowTimeLeft -= slow;
  // From 0.4 at speed 1, a step of 0.7 reaches the peak after 0.1. With 0.5 seconds of lingering
  // at scale 0.2, the rest adds 0.1 and 0.1, which makes 0.7.
  _progress = std::min(_progress + slow * _speed * _slowScale + (dt - slow) * _speed, 1.0f);
}

void StraightFly::Start(const FlyConfigure& flyConfigure, const FlyTargetParam& targetParam) {
  ProjectileFly::Start(flyConfigure, targetParam);
  // Taken as it is, not normalized: in the free flight below, a longer direction makes a longer
  // step.
  _direction = targetParam.Direction;
  if (!flyConfigure.LockDirection) TurnTo(_direction);
  _isComplete = false;
}

void StraightFly::UpdateDt(float dt) {
  if (_isComplete) return;
  float step = _flyConfigure.Speed * dt * Define::GlobalSpeedScale;
  // Without a stop it flies on past the target point, and something else has to end it.
  if (!_flyConfigure.StopAtTarget) {
    MoveTo(Position() + _direction * step);
  } else if (MoveTowards(_targetParam.TargetPos, _direction, step)) {
    Complete();
  }
}

void ArcFly::Start(const FlyConfigure& flyConfigure, const FlyTargetParam& targetParam) {
  ProjectileFly::Start(flyConfigure, targetParam);
  _startPos = Position();
  _targetPos = targetParam.TargetPos;
  // This is progress a second, not distance, so near and far targets are reached in the same time.
  // The minimum lets even a speed of 0 arrive at last.
  _progress.Start(flyConfigure, std::max(flyConfigure.Speed, 0.0001f) * Define::GlobalSpeedScale);
  _isComplete = false;
  // Start and target are the same point, so there is no arc to fly: it completes within Start, and
  // callers must be ready for that.
  if (engine::Vector2::Distance(_startPos, _targetPos) > 0.001f) return;
  MoveTo(ClampToBounds(_targetPos));
  _progress.Complete();
  Complete();
}

void ArcFly::UpdateDt(float dt) {
  // The progress, not _isComplete, tells here that the flight is over; that is why each early end
  // fills it.
  if (_progress.IsComplete()) return;
  _progress.Advance(dt);
  if (_progress.IsComplete()) {
    MoveTo(ClampToBounds(_targetPos));
    return Complete();
  }

  engine::Vector2 next =
      Utils::CalculateParabola(_startPos, _targetPos, _flyConfigure.ArcHeightY, _progress.Value());
  engine::Vector2 inside = ClampToBounds(next);
  // Touching the bounds ends the flight only if it is set to stop there; otherwise it slides along
  // the edge until the progress is full.
  bool stops = _stopWhenHitBounds && inside != next;
  if (stops || !_flyConfigure.LockDirection) TurnTo(inside - Position());
  MoveTo(inside);
  if (!stops) return;
  _progress.Complete();
  Complete();
}

// With x bounds from 0 to 10, a point at x 12 comes to 10. Without bounds the point stays, so the
// flight can't stop early.
engine::Vector2 ArcFly::ClampToBounds(engine::Vector2 point) const {
  if (!_useBounds) return point;
  return {std::min(std::max(point.x, _boundsRect.x), _boundsRect.Right()),
          std::min(std::max(point.y, _boundsRect.y), _boundsRect.Top())};
}

void ArcThenStraightFly::Start(const FlyConfigure& flyConfigure, const FlyTargetParam& targetParam) {
  ProjectileFly::Start(flyConfigure, targetParam);
  _isStraight = false;
  _startPos = Position();
  _targetPos = targetParam.TargetPos;
  _speed = std::max(flyConfigure.Speed, kMinSpeed) * Define::GlobalSpeedScale;

  engine::Vector2 way = _targetPos - _startPos;
  float distance = way.Length();
  // A very short way is stretched to kMinArcDist, which bounds the progress speed. With almost no
  // way at all, positive x serves as the direction.
  if (distance < kMinArcDist) {
    distance = kMinArcDist;
    way = way.LengthSquared() < 1e-8f ? engine::Vector2{distance, 0} : way / way.Length() * distance;
    _targetPos = _startPos + way;
  }
  // Distance a second becomes progress a second: speed 4 over a distance of 8 gives 0.5, so the
  // arc takes 2 seconds without lingering.
  _progress.Start(flyConfigure, _speed / distance);
  // A configured direction wins; otherwise it goes on along the line from start to target.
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
    // Sets it exactly on the target point. The straight part begins with the next update, and what
    // is left of this step is dropped.
    MoveTo(_targetPos);
    _isStraight = true;
    return;
  }
  engine::Vector2 next =
      Utils::CalculateParabola(_startPos, _targetPos, _flyConfigure.ArcHeightY, _progress.Value());
  TurnTo(next - Position());
  MoveTo(next);
}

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
  // Slow progress at the peak can add up to 1 as well. The flight then ends here, before Dive
  // could divide by 0.
  if (_progress >= 1) {
    MoveTo(_targetPos);
    return Complete();
  }
  // Once the target is dropped, _targetPos keeps its last known place and the flight goes on to
  // there.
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
  // Stops exactly at the peak, however long the step, so the slow phase always gets its turn.
  _progress = std::min(_progress + _speed * dt, 0.5f);
  if (_progress >= 0.5f) _phase = Phase::SlowAtPeak;
  MoveAlongArc();
}

void ArcFollowTargetFly::Linger(float dt) {
  if (dt <= 0) return;
  // Without a slow duration this update only sets up the dive and doesn't move.
  if (_slowTimeLeft <= 0) return StartDive();
  float slow = std::min(dt, _slowTimeLeft);
  _slowTimeLeft -= slow;
  _progress += slow * _speed * engine::Clamp01(_flyConfigure.ArcSlowPercentSpeed);
  MoveAlongArc();
  if (_slowTimeLeft <= 0) StartDive();
}

// Takes the real position as the start of the line, so the change from arc to dive makes no jump.
// The goal is fixed here too.
void ArcFollowTargetFly::StartDive() {
  _diveStartPos = _transform->Position();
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
  // The dive has its own share of the progress: begun at 0.6, it is halfway down at 0.8.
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

void BoomerangFly::Start(const FlyConfigure& flyConfigure, const FlyTargetParam& targetParam) {
  ProjectileFly::Start(flyConfigure, targetParam);
  _startPos = Position();
  _direction = targetParam.Direction.Normalized();
  if (!flyConfigure.LockDirection) TurnTo(_direction);
  _isReturning = _isComplete = _isWaitingAtPeak = false;
  _waitTimer = 0;
  _spinDir = 1;
  // A negative extra distance counts as 0, so the peak never falls short of the target point.
  _peakPos = targetParam.TargetPos + _direction * std::max(flyConfigure.BoomerangExtraDistance, 0.0f);
  if (flyConfigure.DisableSpawner && OnEnableSpawner) OnEnableSpawner(false);
}

void BoomerangFly::UpdateDt(float dt) {
  if (_isComplete) return;
  float step = _flyConfigure.Speed * dt * Define::GlobalSpeedScale;
  if (_isWaitingAtPeak) {
    _waitTimer += dt;
    if (_waitTimer >= _flyConfigure.BoomerangWaitAtPeak) TurnBack();
  } else if (MoveTowards(_isReturning ? _startPos : _peakPos, _direction, step)) {
    if (_isReturning) {
      _isComplete = true;
    } else if (_flyConfigure.BoomerangWaitAtPeak > 0) {
      _isWaitingAtPeak = true;
    } else {
      TurnBack();
    }
  }

  Spin(dt);
  if (!_isComplete) return;
  // Mirrors the switch in Start, and comes before Complete so that listeners find the spawner on.
  if (_flyConfigure.DisableSpawner && OnEnableSpawner) OnEnableSpawner(true);
  Complete();
}

void BoomerangFly::TurnBack() {
  _isWaitingAtPeak = false;
  _isReturning = true;
  // Aims from where it is now, not from the planned peak.
  _direction = (_startPos - Position()).Normalized();
  _spinDir = -_spinDir;
}

void BoomerangFly::Spin(float dt) {
  if (_flyConfigure.SpinSpeed > 0) {
    _transform->SetLocalRotation(_transform->LocalRotation() +
                                 _flyConfigure.SpinSpeed * static_cast<float>(_spinDir) * dt);
  } else if (!_flyConfigure.LockDirection && (_direction * _flyConfigure.Speed).LengthSquared() > 1e-6f) {
    TurnTo(_direction);
  }
}

// Takes the target's position anew each time, so the way bends with its moves. It completes on
// reaching the target, and also when the target is gone or dead.
void HomingFly::UpdateDt(float dt) {
  Unit* target = Target();
  if (!target || !target->IsAlive()) return Complete();
  engine::Vector3 position = _transform->Position();
  engine::Vector2 goal = target->GetPosition(), way = goal - position.XY();
  TurnTo(way.Normalized());
  float step = _flyConfigure.Speed * dt;
  // A long step would carry it past the target, again and again.
  engine::Vector2 next = step * step >= way.LengthSquared() ? goal : position.XY() + way.Normalized() * step;
  // Only x and y follow the target; the object keeps its own depth.
  MoveTo({next, position.z});
  if (engine::Vector2::Distance(next, goal) < 0.1f) Complete();
}

HitScanFly::HitScanFly(engine::SceneObject* transform, Weapon* weapon)
    : ProjectileFly(ProjectileFlyType::HitScan, transform), _weapon(weapon) {}

void HitScanFly::SetWeapon(Weapon* weapon) {
  _weapon = weapon;
}

// Stays at the weapon's shoot point and turns to the first target of its radar. It completes as
// soon as the weapon can no longer aim.
void HitScanFly::UpdateDt(float dt) {
  Weapon* weapon = _weapon;
  bool canAim = weapon && weapon->Unit() && weapon->Unit()->IsAlive() && weapon->CanAttack();
  // front() needs a list that isn't empty, so the radar is asked only after CanAttack has agreed.
  Unit* target = canAim ? weapon->Radar()->LstTarget().front().Get() : nullptr;
  if (!target) return Complete();
  if (weapon->ShootPoint()) MoveTo(weapon->ShootPoint()->GetPoint(target));
  // Comes after the move, because the angle depends on the new position.
  TurnTo(target->GetPosition() - Position());
}

}  // namespace TD
