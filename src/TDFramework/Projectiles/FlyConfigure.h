#pragma once

#include "engine/base/Math.h"
#include "engine/describe/Describe.h"

namespace TD {

class Unit;

enum class ProjectileFlyType {
  Straight,
  Arc,
  Homing,
  HitScan,
  ArcFollowTarget,
  Idle,
  Boomerang,
  ArcThenStraight
};
DESCRIBED_ENUM(ProjectileFlyType)
// All but HitScan and Idle travel.
constexpr bool IsPhysicalFlyType(ProjectileFlyType type) {
  return type != ProjectileFlyType::HitScan && type != ProjectileFlyType::Idle;
}

// How something flies.
struct FlyConfigure {
  ProjectileFlyType Type = ProjectileFlyType::Straight;
  bool StopAtTarget = false;  // a straight flight ends at its target point; else it never does
  // Straight, Boomerang and ArcThenStraight: x 0.05 world units a second. Arc and ArcFollowTarget: x 0.05
  // flights a second, whatever the distance. Homing: world units a second.
  float Speed = 200;
  bool LockDirection = false;   // straight, arc and boomerang flights don't turn the projectile
  bool DisableSpawner = false;  // a boomerang hides its weapon while it is out
  float ArcHeightY = 3;
  float ArcSlowDuration = 0;          // seconds at the peak
  float ArcSlowPercentSpeed = 0;      // speed there, 0 to 1
  float SpinSpeed = 720;              // of a boomerang, degrees a second
  engine::Vector2 ArcContinueDirect;  // after the arc of ArcThenStraight; zero: the arc's own direction
  float BoomerangExtraDistance = 0;   // past the target point
  float BoomerangWaitAtPeak = 0;      // seconds
  DESCRIBED(FlyConfigure)
};

// Where one shot goes.
struct FlyTargetParam {
  engine::Ref<Unit> Target;  // none when it flies at a point
  engine::Vector2 StartPos;
  engine::Vector2 Direction;  // of length 1, or zero
  engine::Vector2 TargetPos;
};

}  // namespace TD
