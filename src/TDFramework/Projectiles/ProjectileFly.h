#pragma once

#include <memory>

#include "TDFramework/Core/Life.h"
#include "TDFramework/Projectiles/FlyConfigure.h"
#include "engine/base/Callback.h"
#include "engine/scene/SceneObject.h"

namespace TD {

class Weapon;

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
