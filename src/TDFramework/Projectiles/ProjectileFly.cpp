/*
 * Holds what the kinds of flight share: choosing the class for a flight type, storing the shot's
 * settings and target, and stepping towards a goal. Create builds the flight, Start hands it the
 * speed and target that its updates work with, and UpdateDt of the subclass moves the object.
 * Complete marks the end and tells the listener.
 */
#include "TDFramework/Projectiles/ProjectileFly.h"

#include "TDFramework/Core/CombatMath.h"
#include "TDFramework/Projectiles/Flights.h"
#include "TDFramework/Units/Unit.h"

namespace TD {

DESCRIBE(FlyConfigure) {
  FIELDS(Type, StopAtTarget, Speed, LockDirection, DisableSpawner, ArcHeightY, ArcSlowDuration,
         ArcSlowPercentSpeed, SpinSpeed, ArcContinueDirect, BoomerangExtraDistance, BoomerangWaitAtPeak);
}

std::unique_ptr<ProjectileFly> ProjectileFly::Create(ProjectileFlyType type, engine::SceneObject* transform,
                                                     Weapon* weapon) {
  switch (type) {
    case ProjectileFlyType::Straight:
      return std::make_unique<StraightFly>(transform);
    case ProjectileFlyType::Arc:
      return std::make_unique<ArcFly>(transform);
    case ProjectileFlyType::Homing:
      return std::make_unique<HomingFly>(transform);
    case ProjectileFlyType::HitScan:
      return std::make_unique<HitScanFly>(transform, weapon);
    case ProjectileFlyType::ArcFollowTarget:
      return std::make_unique<ArcFollowTargetFly>(transform);
    case ProjectileFlyType::Idle:
      return std::make_unique<ProjectileFlyIdle>(transform);
    case ProjectileFlyType::Boomerang:
      return std::make_unique<BoomerangFly>(transform);
    case ProjectileFlyType::ArcThenStraight:
      return std::make_unique<ArcThenStraightFly>(transform);
  }
  return nullptr;
}

// Leaves _isComplete as it is; a subclass that can be started again has to reset it, as
// StraightFly does.
void ProjectileFly::Start(const FlyConfigure& flyConfigure, const FlyTargetParam& targetParam) {
  _flyConfigure = flyConfigure;
  _targetParam = targetParam;
  _target = targetParam.Target.Get();
}

Unit* ProjectileFly::Target() const {
  return _target;
}

void ProjectileFly::SetBounds(engine::Rect rect, bool stopWhenHitBounds) {
  _useBounds = true;
  _boundsRect = rect;
  _stopWhenHitBounds = stopWhenHitBounds;
}

void ProjectileFly::Complete() {
  // Set before the call, so that a listener which starts the flight again isn't overruled by a
  // late flag.
  _isComplete = true;
  if (!OnComplete) return;
  // Calling the copy keeps the running callback alive while OnComplete is replaced.
  engine::Callback<void()> call = OnComplete;  // it may set another one
  call();
}

void ProjectileFly::TurnTo(engine::Vector2 direction) {
  _transform->SetRotation(Utils::RotateTowards(direction));
}

bool ProjectileFly::MoveTowards(engine::Vector2 goal, engine::Vector2 direction, float step) {
  engine::Vector2 position = Position(), way = goal - position;
  // With a step of 3 and the goal 2 away, 9 >= 4 counts as arrival, so the object lands on the
  // goal and not 1 past it. A goal behind, or a zero direction, gives a dot product of at most 0
  // and also ends the way at once.
  bool arrives = engine::Vector2::Dot(way, direction) <= 0 || step * step >= way.LengthSquared();
  MoveTo(arrives ? goal : position + direction * step);
  return arrives;
}

}  // namespace TD
