/*
 * Flies to a peak beyond the target point, may wait there, and returns to its start. _isReturning
 * and _isWaitingAtPeak tell UpdateDt which leg it is on, and TurnBack switches to the way home.
 * The spawner can be off for the whole trip.
 */
#include "TDFramework/Projectiles/BoomerangFly.h"

#include <algorithm>

#include "TDFramework/Core/Define.h"

namespace TD {

void BoomerangFly::Start(const FlyConfigure& flyConfigure, const FlyTargetParam& targetParam) {
  ProjectileFly::Start(flyConfigure, targetParam);
  _startPos = Position();
  _direction = targetParam.Direction.Normalized();
  if (!flyConfigure.LockDirection) TurnTo(_direction);
  _isReturning = _isComplete = _isWaitingAtPeak = false;
  _waitTimer = 0;
  _spinDir = 1;
  // A target at (3, 0), flown to along positive x with 1 extra, puts the peak at (4, 0).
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
      // The wait is counted from the next update on.
      _isWaitingAtPeak = true;
    } else {
      TurnBack();
    }
  }
  Spin(dt);
  if (!_isComplete) return;
  // The spawner is on again before anyone hears of the completion.
  if (_flyConfigure.DisableSpawner && OnEnableSpawner) OnEnableSpawner(true);
  Complete();
}

void BoomerangFly::TurnBack() {
  _isWaitingAtPeak = false;
  _isReturning = true;
  _direction = (_startPos - Position()).Normalized();
  // The spin runs the other way on the return.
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

}  // namespace TD
