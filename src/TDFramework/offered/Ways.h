#pragma once

#include <deque>
#include <vector>

#include "TDFramework/Core/TextId.h"
#include "TDFramework/Units/UnitController.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/RectTransform.h"

// Units that chase or are steered, and arrows that show the way.

namespace engine {
class SpriteRenderer;
}

namespace TD {

// Walks its object to a destination, straight: our battlefields have no walls.
class NavigationAgent : public engine::Component {
  COMPONENT(NavigationAgent)
public:
  void SetSpeed(float unitsPerSecond) { _speed = unitsPerSecond; }
  void SetDestination(engine::Vector3 destination);
  bool HasPath() const { return _hasPath; }
  void ResetPath() { _hasPath = false; }
  bool IsStopped() const { return _isStopped; }
  void SetStopped(bool stopped) { _isStopped = stopped; }
  engine::Vector3 Velocity() const { return _velocity; }

protected:
  void OnUpdate() override;

private:
  float _speed = 1;
  engine::Vector3 _destination, _velocity;
  bool _hasPath = false, _isStopped = false;
};

// Unit groups of equal priority.
struct TargetWeight {
  std::vector<TextId> GroupIds;
  DESCRIBED(TargetWeight)
};

enum class TargetFind { Nearest, Random };

// Chases a unit of the first group that has one, and stands still while a weapon can attack.
class FollowTargetController : public UnitController {
  COMPONENT(FollowTargetController)
public:
  TD::Unit* Target() const { return _target; }
  float AroundRadius() const { return _aroundRadius; }
  float TargetSalt() const { return _targetSalt; }
  const std::vector<TargetWeight>& LstSortingTarget() const { return _lstSortingTarget; }

  void Play() override;
  void UpdateDT(float dt) override;
  void Reset() override;
  virtual void SetLstTargetWeight(std::vector<TargetWeight> lstSortingTarget);
  virtual void FindTarget(float dt, bool force);
  bool CheckCanAttack() const;
  void OffAgent();
  void OnAgent();

protected:
  virtual void RunByAgent(float dt);
  virtual void RunStraight(float dt);

private:
  TD::Unit* ChooseTarget();
  void ShowWalk(engine::Vector2 direction);

  engine::Ref<NavigationAgent> _agent;  // none: straight at the target
  std::vector<TargetWeight> _lstSortingTarget;
  float _aroundRadius = 0;
  float _targetSalt = 0.2f;
  float _loopTime = 0.5f;  // seconds between new choices, and between new paths
  bool _pauseWhenCanAttack = true;
  TargetFind _targetFind = TargetFind::Nearest;

  engine::Ref<TD::Unit> _target;
  float _timer = 0;
  float _timerRefreshTarget = 0;
  engine::Vector3 _targetPos;
};

// Slides a little along its segment while it fades, over and over.
class PathArrow : public engine::Component {
  COMPONENT(PathArrow)
public:
  void Init(engine::Vector3 start, engine::Vector3 end);

protected:
  void OnUpdate() override;

private:
  engine::Ref<engine::SpriteRenderer> _renderer;
  float _tweenDistance = 0.5f;
  float _tweenDuration = 2;
  engine::Vector3 _start, _end;
  float _timer = 0;
};

// Shows a path that stands still: an arrow for each segment.
class PathDrawer : public engine::Component {
  COMPONENT(PathDrawer)
public:
  void DrawPath(const std::vector<engine::SceneObject*>& waypoints);
  void ClearPath();

private:
  engine::Ref<PathArrow> _arrowTemplate;
  std::vector<engine::Ref<PathArrow>> arrows;
};

// A row of arrows from one object to another, wherever they go.
class PathGuide : public engine::Component {
  COMPONENT(PathGuide)
public:
  void Show(engine::SceneObject* from, engine::SceneObject* to);
  void Hide() { Owner()->SetActive(false); }
  void UpdatePath();
  void ClearPath();

protected:
  void OnUpdate() override;
  void OnDestroy() override;

private:
  void PlaceArrow(engine::Vector3 position, engine::Vector2 direction);

  engine::Ref<engine::SceneObject> _arrowTemplate, _transFrom, _transTo;
  float _arrowSpacing = 1;
  std::vector<engine::Ref<engine::SceneObject>> _activeArrows;
  std::deque<engine::Ref<engine::SceneObject>> _arrowPool;
  bool _isActive = false;
};

// What a joystick on the screen says: -1 to 1 each way.
class Joystick : public engine::Component {
  COMPONENT(Joystick)
public:
  virtual float Horizontal() const = 0;
  virtual float Vertical() const = 0;
};

// Moves its unit as the player pushes the joystick, inside bounds if it has any.
class JoystickController : public UnitController {
  COMPONENT(JoystickController)
public:
  TD::Joystick* Joystick() const { return _joystick; }
  void SetJoystick(TD::Joystick* joystick) { _joystick = joystick; }
  bool HasBound() const { return _hasBound; }
  void SetHasBound(bool hasBound) { _hasBound = hasBound; }
  engine::SceneObject* MinBound() const { return _minBound; }
  void SetMinBound(engine::SceneObject* corner) { _minBound = corner; }
  engine::SceneObject* MaxBound() const { return _maxBound; }
  void SetMaxBound(engine::SceneObject* corner) { _maxBound = corner; }
  float BoundAnchor() const { return _boundAnchor; }
  void SetBoundAnchor(float margin) { _boundAnchor = margin; }

  void UpdateDT(float dt) override;

private:
  engine::Ref<TD::Joystick> _joystick;
  float _minMoveThreshold = 0.1f;
  bool _hasBound = false;
  engine::Ref<engine::SceneObject> _minBound, _maxBound;
  float _boundAnchor = 0;  // margin inside the bounds
  engine::Vector2 _moveInput;
  bool _isMoving = false;
};

// A joystick to touch: its handle follows the finger as far as the edge and springs back when it lets go.
class ScreenJoystick : public Joystick, public engine::PressListener, public engine::DragListener {
  COMPONENT(ScreenJoystick)
public:
  float Horizontal() const override { return _push.x; }
  float Vertical() const override { return _push.y; }

  void OnPointerDown(const engine::PointerEvent& event) override { Follow(event); }
  void OnPointerUp(const engine::PointerEvent&) override { Push({}); }
  void OnBeginDrag(const engine::PointerEvent&) override {}
  void OnDrag(const engine::PointerEvent& event) override { Follow(event); }
  void OnEndDrag(const engine::PointerEvent&) override { Push({}); }

protected:
  void OnDisable() override { Push({}); }

private:
  void Follow(const engine::PointerEvent& event);
  void Push(engine::Vector2 push);

  engine::Ref<engine::RectTransform> _handle;
  engine::Vector2 _push;  // 1 long at most
};

}  // namespace TD
