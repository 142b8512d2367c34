/*
 * Moves its object by simple formulas: steps that can reserve cells of an avoid grid, falls,
 * jumps, rolls and throws. A setup call such as Jump, SetupRoll or Throw prepares the state, and
 * the matching update is then called with the time passed. At most one cell is held at a time.
 * Jumps and throws share one velocity, so starting one replaces that of the other.
 */
#include "TDFramework/Controllers/FakeRigibody.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Random.h"

namespace TD {

using engine::Vector3;

DESCRIBE(FakeRigibody) {
  FIELDS(_rollMass, _rollRadius, _useAvoidMoving, _avoidGridSystem, _forceAvoidDuration, _rollSpeedStart,
         _jumpTime);
}

// Steps ----------------------------------------------------------------------------------------------------

bool FakeRigibody::Move(Vector3 newPos, float dt) {
  if (_useAvoidMoving && _avoidGridSystem) {
    AvoidGridSystem::Cell cell = _avoidGridSystem->WorldToCell(newPos.XY());
    // The cell held is blocked by this mover itself, so it must be told apart before asking
    // whether the new one is free.
    if (cell != _lastAvoidCell) {
      if (!_avoidGridSystem->IsBlocked(cell)) {
        FreeLastCell();
        _avoidGridSystem->SetBlocked(cell, true);
        _lastAvoidCell = cell;
      } else {
        if (_forceAvoidDuration <= 0) return false;
        _timerForceAvoid += dt;
        // Refused steps add up their time until the wait is over: with a duration of 0.5 and steps
        // of 0.25 s, the first is refused and the second goes through.
        if (_timerForceAvoid < _forceAvoidDuration) return false;
        _timerForceAvoid = 0;
        FreeLastCell();  // it walks through another one and reserves nothing
      }
    }
  }
  Owner()->SetPosition(newPos);
  return true;
}

void FakeRigibody::FreeLastCell() {
  if (_avoidGridSystem) _avoidGridSystem->SetBlocked(_lastAvoidCell, false);
  _lastAvoidCell = {};
}

void FakeRigibody::ChangeAvoidGridSystem(AvoidGridSystem* grid) {
  // Must come before the change, or the cell would stay blocked in the old grid.
  FreeLastCell();
  _avoidGridSystem = grid;
}

void FakeRigibody::OnDisable() {
  FreeLastCell();
}

void FakeRigibody::Reset() {
  _rollSpeed = _rollSpeedStart;
  _fallingSpeed = {};
  _rollCenterPos = {};
  FreeLastCell();
}

// Falls, jumps, rolls and throws ---------------------------------------------------------------------------

void FakeRigibody::SetupFalling(float xSpeed) {
  _fallingSpeed.x = xSpeed;
}

void FakeRigibody::Failling(float dt) {
  _fallingSpeed.y = std::max(_fallingSpeed.y - GRAVITY * dt, -MAX_FALLING_SPEED);
  Owner()->SetPosition(Owner()->Position() + _fallingSpeed * dt);
}

void FakeRigibody::Jump(Vector3 targetPos) {
  _jumpTargetPos = targetPos;
  _isJumping = true;
  float t = std::max(_jumpTime, 0.1f);
  Vector3 way = targetPos - Owner()->Position();
  // The upward part makes up for what gravity takes within t. For a target at the same height it
  // is GRAVITY * t / 2, which brings a free flight back to that height after t. The lower limit of
  // 0.1 s keeps the division from zero.
  _velocity = Vector3(way.x, way.y + 0.5f * GRAVITY * t * t, way.z) / t;
}

void FakeRigibody::JumpUpdateDt(float dt) {
  if (!_isJumping) return;
  _velocity.y -= GRAVITY * dt;
  Vector3 position = Owner()->Position() + _velocity * dt;
  Vector3 way = _jumpTargetPos - position;
  float step = _velocity.Length() * dt;
  if ((_velocity.y <= 0 && position.y <= _jumpTargetPos.y) || way.Length() <= step) return Land();
  Owner()->SetPosition(position + way.Normalized() * step);
}

void FakeRigibody::Land() {
  Owner()->SetPosition(_jumpTargetPos);
  _isJumping = false;
  _velocity = {};
}

void FakeRigibody::SetupRoll(float slopeAngle, float mass) {
  _rollMass = mass;
  _rollAngleRad = slopeAngle * engine::DegreesToRadians;
  _rollSlopeDir = Vector3(-std::cos(_rollAngleRad), -std::sin(_rollAngleRad)).Normalized();
  _rollUpFromSlope = {-_rollSlopeDir.y, _rollSlopeDir.x};
  // Roll moves this centre and takes the same offset off again, so SetupRoll must come first, and
  // again after Reset, which clears the centre.
  _rollCenterPos = Owner()->Position() + _rollUpFromSlope * _rollRadius;
}

void FakeRigibody::Roll(float dt) {
  _rollSpeed += _rollMass * GRAVITY * std::sin(_rollAngleRad) * dt;
  _rollCenterPos += _rollSlopeDir * (_rollSpeed * dt);
  Owner()->SetPosition(_rollCenterPos - _rollUpFromSlope * _rollRadius);
}

void FakeRigibody::Throw(Vector3 baseDir, float spreadAngle, float speed) {
  float turn = engine::Random::Range(-spreadAngle / 2, spreadAngle / 2) * engine::DegreesToRadians;
  float c = std::cos(turn), s = std::sin(turn);
  Vector3 direction(baseDir.x * c - baseDir.y * s, baseDir.x * s + baseDir.y * c, baseDir.z);
  _velocity = direction.Normalized() * speed;
}

void FakeRigibody::ThrowUpdateDt(float dt) {
  _velocity.y -= GRAVITY * dt;
  Owner()->SetPosition(Owner()->Position() + _velocity * dt);
}

}  // namespace TD
