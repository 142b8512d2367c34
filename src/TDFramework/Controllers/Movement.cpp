/*
 * Holds the movement of combat objects together with the grid that keeps them apart. The grid
 * turns world positions into cells and remembers which are blocked; Move asks it before each
 * change of cell, gives back the old cell and takes the new one. Falls, jumps, rolls and throws
 * set the position directly and don't ask the grid. Each of them keeps its state between calls, so
 * its setup belongs before its updates.
 */
#include "TDFramework/Controllers/Movement.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Log.h"
#include "engine/base/Random.h"

namespace TD {

using engine::Vector3;

DESCRIBE(AvoidGridSystem) {
  FIELDS(cellSize, _transMin, _transMax);
}
DESCRIBE(FakeRigibody) {
  FIELDS(_rollMass, _rollRadius, _useAvoidMoving, _avoidGridSystem, _forceAvoidDuration, _rollSpeedStart,
         _jumpTime);
}
void AvoidGridSystem::OnStart() {
  constexpr double MostCells = 1 << 22;
  if (_transMin) _minWorld = _transMin->Position().XY();
  if (_transMax) _maxWorld = _transMax->Position().XY();
  engine::Vector2 size = _maxWorld - _minWorld;
  double rows = std::ceil(size.y / cellSize), cols = std::ceil(size.x / cellSize);
  // Checked as doubles before the casts, so that a huge or infinite count never reaches int. The
  // limit is 4194304 cells, such as 2048 x 2048.
  if (!(rows > 0 && cols > 0 && rows * cols <= MostCells)) {
    engine::Log::Error(fmt::format("An avoid grid of {} x {} cells reserves nothing", cols, rows), this);
    return;
  }
  _rows = static_cast<int>(rows);
  _cols = static_cast<int>(cols);
  _grid.assign(static_cast<size_t>(_rows * _cols), {});
}

AvoidGridSystem::Cell AvoidGridSystem::WorldToCell(engine::Vector2 worldPos) const {
  return {engine::ToInt32(std::floor((worldPos.y - _minWorld.y) / cellSize)),
          engine::ToInt32(std::floor((worldPos.x - _minWorld.x) / cellSize))};
}

bool AvoidGridSystem::IsInBounds(Cell cell) const {
  return cell.Row >= 0 && cell.Row < _rows && cell.Column >= 0 && cell.Column < _cols;
}

// Cells lie row by row: with 10 columns, row 2 and column 3 are at 2 * 10 + 3 = 23. The bounds are
// tested first, as the index of an outside cell could hit another row or miss the array.
bool AvoidGridSystem::IsBlocked(Cell cell) const {
  return IsInBounds(cell) && _grid[static_cast<size_t>(cell.Row * _cols + cell.Column)].isBlocked;
}

void AvoidGridSystem::SetBlocked(Cell cell, bool blocked) {
  if (IsInBounds(cell)) _grid[static_cast<size_t>(cell.Row * _cols + cell.Column)].isBlocked = blocked;
}

void AvoidGridSystem::Reset() {
  for (GridCell& cell : _grid) cell.isBlocked = false;
}

// Steps ----------------------------------------------------------------------------------------------------

bool FakeRigibody::Move(Vector3 newPos, float dt) {
  if (_useAvoidMoving && _avoidGridSystem) {
    AvoidGridSystem::Cell cell = _avoidGridSystem->WorldToCell(newPos.XY());
    if (cell != _lastAvoidCell) {
      if (!_avoidGridSystem->IsBlocked(cell)) {
        // The old cell is given back only once the new one is known to be free, so a refused mover
        // keeps its place.
        FreeLastCell();
        _avoidGridSystem->SetBlocked(cell, true);
        _lastAvoidCell = cell;
      } else {
        if (_forceAvoidDuration <= 0) return false;
        _timerForceAvoid += dt;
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
  // The default cell is -1, -1, which lies outside the grid, so freeing twice or before the first
  // step changes nothing.
  _lastAvoidCell = {};
}

void FakeRigibody::ChangeAvoidGridSystem(AvoidGridSystem* grid) {
  FreeLastCell();
  _avoidGridSystem = grid;
}

void FakeRigibody::OnDisable() {
  // A disabled mover would otherwise go on blocking its cell for the others.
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
  // Height speed drops with gravity but not below -MAX_FALLING_SPEED; the sideways speed stays as
  // SetupFalling left it.
  _fallingSpeed.y = std::max(_fallingSpeed.y - GRAVITY * dt, -MAX_FALLING_SPEED);
  Owner()->SetPosition(Owner()->Position() + _fallingSpeed * dt);
}

void FakeRigibody::Jump(Vector3 targetPos) {
  _jumpTargetPos = targetPos;
  _isJumping = true;
  float t = std::max(_jumpTime, 0.1f);
  Vector3 way = targetPos - Owner()->Position();
  _velocity = Vector3(way.x, way.y + 0.5f * GRAVITY * t * t, way.z) / t;
}

void FakeRigibody::JumpUpdateDt(float dt) {
  if (!_isJumping) return;
  _velocity.y -= GRAVITY * dt;
  Vector3 position = Owner()->Position() + _velocity * dt;
  Vector3 way = _jumpTargetPos - position;
  float step = _velocity.Length() * dt;
  // Lands when it sinks to the target's height or when the way left is no longer than one step, so
  // that it can't overshoot. Land then sets the exact target and ends the jump.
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
  // The slope runs down to the left: 0 degrees gives (-1, 0) and 90 gives (0, -1).
  _rollSlopeDir = Vector3(-std::cos(_rollAngleRad), -std::sin(_rollAngleRad)).Normalized();
  _rollUpFromSlope = {-_rollSlopeDir.y, _rollSlopeDir.x};
  _rollCenterPos = Owner()->Position() + _rollUpFromSlope * _rollRadius;
}

void FakeRigibody::Roll(float dt) {
  // The steeper the slope, the faster it gains speed: at 30 degrees the sine is 0.5, so half of
  // _rollMass * GRAVITY is added each second. On level ground the speed stays.
  _rollSpeed += _rollMass * GRAVITY * std::sin(_rollAngleRad) * dt;
  _rollCenterPos += _rollSlopeDir * (_rollSpeed * dt);
  Owner()->SetPosition(_rollCenterPos - _rollUpFromSlope * _rollRadius);
}

void FakeRigibody::Throw(Vector3 baseDir, float spreadAngle, float speed) {
  float turn = engine::Random::Range(-spreadAngle / 2, spreadAngle / 2) * engine::DegreesToRadians;
  float c = std::cos(turn), s = std::sin(turn);
  // Turns the direction in the plane of the screen and leaves z alone. A spread of 30 gives a turn
  // between -15 and 15 degrees. The length of baseDir doesn't matter, as the result is normalized
  // before the speed is applied.
  Vector3 direction(baseDir.x * c - baseDir.y * s, baseDir.x * s + baseDir.y * c, baseDir.z);
  _velocity = direction.Normalized() * speed;
}

void FakeRigibody::ThrowUpdateDt(float dt) {
  // Unlike a jump, a throw has no target and no end of its own; it falls for as long as this is
  // called.
  _velocity.y -= GRAVITY * dt;
  Owner()->SetPosition(Owner()->Position() + _velocity * dt);
}

}  // namespace TD
