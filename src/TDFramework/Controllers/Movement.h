#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

// How things move over the battlefield.

namespace TD {

struct GridCell {
  bool isBlocked = false;
};

// Cells that movers reserve, so that they don't stand on each other. What lies outside is always free.
class AvoidGridSystem : public engine::Component {
  COMPONENT(AvoidGridSystem)
public:
  struct Cell {
    int Row = -1, Column = -1;
    bool operator==(const Cell&) const = default;
  };

  Cell WorldToCell(engine::Vector2 worldPos) const;
  bool IsInBounds(Cell cell) const;
  bool IsBlocked(Cell cell) const;
  bool IsBlocked(engine::Vector2 worldPos) const { return IsBlocked(WorldToCell(worldPos)); }
  void SetBlocked(Cell cell, bool blocked);
  void Reset();  // frees all

protected:
  void OnStart() override;

private:
  float cellSize = 0.1f;
  engine::Ref<engine::SceneObject> _transMin, _transMax;
  engine::Vector2 _minWorld, _maxWorld;
  int _rows = 0, _cols = 0;
  std::vector<GridCell> _grid;
};

// Moves an object: step by step around others, or in a fall, a jump, a roll or a throw. The caller drives it.
class FakeRigibody : public engine::Component {
  COMPONENT(FakeRigibody)
public:
  static constexpr float GRAVITY = 18;
  static constexpr float MAX_FALLING_SPEED = 12;

  // False if another mover stands there. After being blocked for a while it goes through anyway.
  bool Move(engine::Vector3 newPos, float dt);
  bool UseAvoidMoving() const { return _useAvoidMoving; }
  void SetUseAvoidMoving(bool use) { _useAvoidMoving = use; }
  void ChangeAvoidGridSystem(AvoidGridSystem* grid);
  void Reset();

  void SetupFalling(float xSpeed);
  void Failling(float dt);

  void Jump(engine::Vector3 targetPos);
  void JumpUpdateDt(float dt);
  bool IsJumping() const { return _isJumping; }

  void SetupRoll(float slopeAngle, float mass);
  void Roll(float dt);
  float RollSpeed() const { return _rollSpeed; }
  void SetRollSpeed(float speed) { _rollSpeed = speed; }

  // In a random direction within `spreadAngle` degrees around `baseDir`.
  void Throw(engine::Vector3 baseDir, float spreadAngle, float speed);
  void ThrowUpdateDt(float dt);

protected:
  void OnDisable() override;

private:
  void FreeLastCell();
  void Land();

  float _rollMass = 1;
  float _rollRadius = 0.5f;
  bool _useAvoidMoving = false;
  engine::Ref<AvoidGridSystem> _avoidGridSystem;
  float _forceAvoidDuration = 2;
  float _rollSpeedStart = 10;

  engine::Vector2 _fallingSpeed;
  float _rollSpeed = 0;
  engine::Vector3 _rollCenterPos;
  float _rollAngleRad = 0;
  engine::Vector3 _rollSlopeDir, _rollUpFromSlope;
  AvoidGridSystem::Cell _lastAvoidCell;
  engine::Vector3 _velocity;
  float _jumpTime = 0.9f;
  engine::Vector3 _jumpTargetPos;
  bool _isJumping = false;
  float _timerForceAvoid = 0;
};

}  // namespace TD
