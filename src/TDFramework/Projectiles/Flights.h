#pragma once

#include "TDFramework/Projectiles/ProjectileFly.h"

// The ways in which a projectile can fly.

namespace TD {

// How far along its arc something is, 0 to 1. It may linger at the peak.
class ArcProgress {
public:
  void Start(const FlyConfigure& flyConfigure, float perSecond);
  void Advance(float dt);

  float Value() const { return _progress; }
  bool IsComplete() const { return _progress >= 1; }
  void Complete() { _progress = 1; }

private:
  float _progress = 0;
  float _speed = 0;  // a second
  float _slowScale = 0;
  float _slowTimeLeft = 0;
};

class StraightFly : public ProjectileFly {
public:
  explicit StraightFly(engine::SceneObject* transform)
      : ProjectileFly(ProjectileFlyType::Straight, transform) {}

  void Start(const FlyConfigure& flyConfigure, const FlyTargetParam& targetParam) override;
  void UpdateDt(float dt) override;

private:
  engine::Vector2 _direction;
};

// Over an arc from where it is to its target point, in the same time whatever the distance.
class ArcFly : public ProjectileFly {
public:
  explicit ArcFly(engine::SceneObject* transform) : ProjectileFly(ProjectileFlyType::Arc, transform) {}

  void Start(const FlyConfigure& flyConfigure, const FlyTargetParam& targetParam) override;
  void UpdateDt(float dt) override;

private:
  engine::Vector2 ClampToBounds(engine::Vector2 point) const;

  engine::Vector2 _startPos, _targetPos;
  ArcProgress _progress;
};

// Over an arc, the longer the farther, and then straight on for ever.
class ArcThenStraightFly : public ProjectileFly {
public:
  explicit ArcThenStraightFly(engine::SceneObject* transform)
      : ProjectileFly(ProjectileFlyType::ArcThenStraight, transform) {}

  void Start(const FlyConfigure& flyConfigure, const FlyTargetParam& targetParam) override;
  void UpdateDt(float dt) override;

private:
  static constexpr float kMinSpeed = 1e-4f;
  static constexpr float kMinArcDist = 0.05f;

  engine::Vector2 _startPos, _targetPos;
  ArcProgress _progress;
  float _speed = 0;
  engine::Vector2 _continueDir;
  bool _isStraight = false;
};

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

// Past its target point, a moment there, and back to where it began.
class BoomerangFly : public ProjectileFly {
public:
  explicit BoomerangFly(engine::SceneObject* transform)
      : ProjectileFly(ProjectileFlyType::Boomerang, transform) {}

  void Start(const FlyConfigure& flyConfigure, const FlyTargetParam& targetParam) override;
  void UpdateDt(float dt) override;

private:
  void TurnBack();
  void Spin(float dt);

  engine::Vector2 _direction, _startPos, _peakPos;
  bool _isReturning = false;
  bool _isWaitingAtPeak = false;
  float _waitTimer = 0;
  int _spinDir = 1;
};

// After its target, wherever that goes. Ends when the target dies.
class HomingFly : public ProjectileFly {
public:
  explicit HomingFly(engine::SceneObject* transform) : ProjectileFly(ProjectileFlyType::Homing, transform) {}

  void UpdateDt(float dt) override;
};

// Stays at its weapon's mouth and points at the nearest target of the weapon, like a beam.
class HitScanFly : public ProjectileFly {
public:
  HitScanFly(engine::SceneObject* transform, Weapon* weapon);

  void SetWeapon(Weapon* weapon);
  void UpdateDt(float dt) override;

private:
  engine::Ref<Weapon> _weapon;
};

// Stays where it was set up.
class ProjectileFlyIdle : public ProjectileFly {
public:
  explicit ProjectileFlyIdle(engine::SceneObject* transform)
      : ProjectileFly(ProjectileFlyType::Idle, transform) {}
  void UpdateDt(float dt) override {}
};

}  // namespace TD
