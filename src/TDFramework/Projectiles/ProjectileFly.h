#pragma once

#include <memory>

#include "TDFramework/Core/TDObject.h"
#include "engine/base/Callback.h"
#include "engine/base/Math.h"
#include "engine/describe/Describe.h"
#include "engine/scene/SceneObject.h"

// How a projectile flies. The ways to do so are in Flights.h.

namespace TD {

class Unit;
class Weapon;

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

// Moves an object along one segment of its way.
//
// OnComplete comes last in a step: its listener may start the flight again.
class ProjectileFly {
public:
  const ProjectileFlyType FlyType;
  engine::Callback<void()> OnComplete;
  engine::Callback<void(bool)> OnEnableSpawner;  // a boomerang hides and shows its weapon

  virtual ~ProjectileFly() = default;
  // None for a number that is no kind. `weapon` matters to HitScan only.
  static std::unique_ptr<ProjectileFly> Create(ProjectileFlyType type, engine::SceneObject* transform,
                                               Weapon* weapon = nullptr);

  const FlyTargetParam& TargetParam() const { return _targetParam; }
  // None once it has left the field, also when its pool has sent it out again as another unit.
  Unit* Target() const;
  virtual void Start(const FlyConfigure& flyConfigure, const FlyTargetParam& targetParam);
  virtual void UpdateDt(float dt) = 0;

  // Only arcs keep inside bounds.
  virtual void SetBounds(engine::Rect rect, bool stopWhenHitBounds);
  void ClearBounds() { _useBounds = false; }

protected:
  ProjectileFly(ProjectileFlyType type, engine::SceneObject* transform)
      : FlyType(type), _transform(transform) {}

  void Complete();
  engine::Vector2 Position() const { return _transform->Position().XY(); }
  void MoveTo(engine::Vector3 position) { _transform->SetPosition(position); }
  void TurnTo(engine::Vector2 direction);
  // One step along `direction`. True, and exactly there, if it gets to the goal or past it.
  bool MoveTowards(engine::Vector2 goal, engine::Vector2 direction, float step);

  FlyConfigure _flyConfigure;
  engine::Ref<engine::SceneObject> _transform;
  FlyTargetParam _targetParam;
  LifeRef<Unit> _target;
  bool _isComplete = false;
  bool _useBounds = false;
  engine::Rect _boundsRect;
  bool _stopWhenHitBounds = true;
};

}  // namespace TD
