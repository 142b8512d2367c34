/*
 * Steers units and shows the way. One controller chases a unit picked from ranked groups, either
 * by handing destinations to a NavigationAgent, which walks in its own update, or by stepping
 * straight at it. The other moves its unit by a joystick's push, which ScreenJoystick derives from
 * touches. Both tell the unit's renderer to idle, or to turn and walk. Path arrows are either
 * animated copies, one per segment and destroyed on clearing, or a pooled row that is laid out
 * again in each update.
 */
#include "TDFramework/offered/Ways.h"

#include <algorithm>
#include <cmath>

#include "TDFramework/Core/CombatMath.h"
#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Renderers/UnitRenderer.h"
#include "TDFramework/Scene/CombatSounds.h"
#include "TDFramework/Units/Unit.h"
#include "TDFramework/Weapons/Weapon.h"
#include "engine/base/Random.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/time/Time.h"
#include "engine/ui/Canvas.h"
#include "frameworks/core/Utils/QDUtils.h"

namespace TD {

using engine::Vector2;
using engine::Vector3;

DESCRIBE(NavigationAgent) {
  FIELDS(_speed);
}
DESCRIBE(TargetWeight) {
  FIELDS(GroupIds);
}
DESCRIBE(FollowTargetController) {
  BASE(UnitController);
  FIELDS(_agent, _lstSortingTarget, _aroundRadius, _targetSalt, _loopTime, _pauseWhenCanAttack, _targetFind);
}
DESCRIBE(PathArrow) {
  FIELDS(_renderer, _tweenDistance, _tweenDuration);
}
DESCRIBE(PathDrawer) {
  FIELDS(_arrowTemplate);
}
DESCRIBE(PathGuide) {
  FIELDS(_arrowTemplate, _transFrom, _transTo, _arrowSpacing);
}
DESCRIBE(Joystick) {}
DESCRIBE(JoystickController) {
  BASE(UnitController);
  FIELDS(_joystick, _minMoveThreshold, _hasBound, _minBound, _maxBound, _boundAnchor);
}
DESCRIBE(ScreenJoystick) {
  BASE(Joystick);
  FIELDS(_handle);
}

void FollowTargetController::SetLstTargetWeight(std::vector<TargetWeight> lstSortingTarget) {
  _lstSortingTarget = std::move(lstSortingTarget);
}

void FollowTargetController::OnAgent() {
  if (_agent) _agent->SetEnabled(true);
}
void FollowTargetController::OffAgent() {
  if (_agent) _agent->SetEnabled(false);
}

void FollowTargetController::Play() {
  if (!_agent) return;
  OnAgent();
  _timer = _loopTime;  // the first step asks for a path
}

void FollowTargetController::Reset() {
  _target = nullptr;
  _timer = 0;
  _targetPos = {};
  OffAgent();
}

bool FollowTargetController::CheckCanAttack() const {
  if (!_pauseWhenCanAttack || !_unit) return false;
  const std::vector<engine::Ref<Weapon>>& weapons = _unit->Weapons();
  return std::any_of(weapons.begin(), weapons.end(),
                     [](Weapon* weapon) { return weapon && weapon->CanAttack(); });
}

// A pause or a ready weapon returns before the search, so neither timer advances meanwhile.
// Closeness is judged in XY only, against the position that FindTarget has just stored.
void FollowTargetController::UpdateDT(float dt) {
  if (Pause || CheckCanAttack()) {
    if (_agent) _agent->SetStopped(true);
    return;
  }
  FindTarget(dt, false);
  if (_target && Vector2::Distance(Owner()->Position().XY(), _targetPos.XY()) > _aroundRadius) {
    if (_agent) {
      RunByAgent(dt);
    } else {
      RunStraight(dt);
    }
    return;
  }
  if (_agent) _agent->SetStopped(true);
  if (UnitRenderer* renderer = _unit ? _unit->Renderer() : nullptr) renderer->Idle();
}

void FollowTargetController::FindTarget(float dt, bool force) {
  _timerRefreshTarget += dt;
  // Dropping a living target now and then lets a nearer unit or a higher tier take over.
  if (_timerRefreshTarget >= _loopTime) {
    _timerRefreshTarget = 0;
    _target = nullptr;
  }
  TD::Unit* previous = _target;
  bool isValid = _target && _target->Owner()->IsActiveInHierarchy() && _target->IsAlive();
  if (force || !isValid) {
    _target = ChooseTarget();
    // After the regular drop above, previous is null and the path timer keeps its own rhythm. It
    // is hurried only when the target died or was switched off, or when a forced search changes
    // it.
    if (previous && _target != previous) _timer = _loopTime;  // a new path at once
  }
  if (_target) _targetPos = _target->Owner()->Position();
}

TD::Unit* FollowTargetController::ChooseTarget() {
  TDObjectManager* manager = TDObjectManager::Instance();
  if (!manager) return nullptr;
  Vector2 here = Owner()->Position().XY();
  // Shared by all controllers to keep its memory between searches. It is filled and read within
  // one call.
  static std::vector<TD::Unit*> units;
  for (const TargetWeight& tier : _lstSortingTarget) {
    units.clear();
    for (TextId group : tier.GroupIds) {
      const UnitList& members = manager->GetUnitsByUnitGroup(group);
      units.insert(units.end(), members.begin(), members.end());
    }
    if (units.empty()) continue;
    if (_targetFind == TargetFind::Random) {
      return units[static_cast<size_t>(engine::Random::Range(0, static_cast<int>(units.size())))];
    }
    TD::Unit* nearest = nullptr;
    float best = 0;
    for (TD::Unit* unit : units) {
      float distance = (unit->Owner()->Position().XY() - here).LengthSquared();
      // Squared distances sort like real ones. Asking for nearest first lets the first living
      // candidate in although best starts at 0; on a tie the earlier unit stays.
      if ((nearest && distance >= best) || !unit->Owner()->IsActiveInHierarchy() || !unit->IsAlive())
        continue;
      nearest = unit;
      best = distance;
    }
    if (nearest) return nearest;
  }
  return nullptr;
}

// _targetPos may change each frame, but the agent gets it once per _loopTime: with 0.5 s and steps
// of 0.25 s, on every second call. In between, an agent that UpdateDT stopped is just released
// onto its old path.
void FollowTargetController::RunByAgent(float dt) {
  _timer += dt;
  if (_timer >= _loopTime) {
    _timer = 0;
    if (_agent->HasPath()) _agent->ResetPath();
    _agent->SetStopped(false);
    _agent->SetSpeed(_unit->GetSpeed() * Define::GlobalSpeedScale);
    _agent->SetDestination(_targetPos);
  } else if (_target && _agent->IsStopped()) {
    _agent->SetStopped(false);
  }
  ShowWalk(_agent->Velocity().Normalized().XY());
}

void FollowTargetController::RunStraight(float dt) {
  Vector3 position = Owner()->Position(), direction = (_targetPos - position).Normalized();
  Owner()->SetPosition(position + direction * (_unit->GetSpeed() * dt * Define::GlobalSpeedScale));
  ShowWalk(direction.XY());
}

void FollowTargetController::ShowWalk(Vector2 direction) {
  UnitRenderer* renderer = _unit->Renderer();
  if (!renderer) return;
  renderer->Rotate(direction);
  renderer->Walk();
}

// NavigationAgent ------------------------------------------------------------------------------------------

void NavigationAgent::SetDestination(engine::Vector3 destination) {
  _destination = destination;
  _hasPath = true;
}

void NavigationAgent::OnUpdate() {
  // Cleared first, so an agent that is stopped, has no path or is just arriving reports no
  // velocity.
  _velocity = {};
  if (!_hasPath || _isStopped) return;
  engine::Vector3 position = Owner()->Position(), way = _destination - position;
  float step = _speed * engine::Time::Delta();
  // Lands on the destination instead of passing it: at speed 4 and 0.1 s the step is 0.4, which
  // closes a remaining 0.3. It also keeps a zero-length way from being normalized.
  if (way.Length() <= step) {
    Owner()->SetPosition(_destination);
    _hasPath = false;
    return;
  }
  _velocity = way.Normalized() * _speed;
  Owner()->SetPosition(position + way.Normalized() * step);
}

// PathGuide ------------------------------------------------------------------------------------------------

void PathArrow::Init(engine::Vector3 start, engine::Vector3 end) {
  // The end gives only the direction; the slide covers _tweenDistance however long the segment is.
  engine::Vector3 direction = (end - start).Normalized();
  _start = start;
  _end = start + direction * _tweenDistance;
  Owner()->SetPosition(start);
  Owner()->SetRightAxis(direction.XY());
}

void PathArrow::OnUpdate() {
  _timer += engine::Time::Delta();
  if (_timer >= _tweenDuration) _timer = 0;
  // After 0.5 s of a 2 s slide t is 0.25, so alpha is 0.75. A duration of 0 keeps the arrow at its
  // start, fully visible, and avoids the division.
  float t = _tweenDuration > 0 ? engine::Clamp01(_timer / _tweenDuration) : 0;
  Owner()->SetPosition(engine::Lerp(_start, _end, t));
  if (_renderer) _renderer->SetColor(engine::Color::White.WithAlpha(1 - t));
}

void PathDrawer::DrawPath(const std::vector<engine::SceneObject*>& waypoints) {
  ClearPath();
  // Written with i + 1 because size() - 1 would wrap around for an empty path. Three waypoints
  // give two arrows, a single one gives none.
  for (size_t i = 0; i + 1 < waypoints.size(); ++i) {
    PathArrow* arrow = Orvo::QDUtils::InstantiateObject(_arrowTemplate.Get(), Owner());
    if (!arrow) return;
    arrow->Owner()->SetActive(true);
    arrow->Init(waypoints[i]->Position(), waypoints[i + 1]->Position());
    arrows.emplace_back(arrow);
  }
}

void PathDrawer::ClearPath() {
  for (PathArrow* arrow : arrows) {
    if (arrow) engine::Destroy(arrow->Owner());
  }
  arrows.clear();
}

void PathGuide::Show(engine::SceneObject* from, engine::SceneObject* to) {
  _transFrom = from;
  _transTo = to;
  _isActive = from && to;
  if (_isActive) {
    UpdatePath();
  } else {
    ClearPath();
  }
  Owner()->SetActive(true);
}

void PathGuide::OnUpdate() {
  if (_isActive && _transFrom && _transTo) UpdatePath();
}

void PathGuide::UpdatePath() {
  ClearPath();
  if (!_transFrom || !_transTo) return;
  Vector3 from = _transFrom->Position(), to = _transTo->Position();
  Vector3 direction = (to - from).Normalized();
  // For 5.5 units at a spacing of 1 count is 5: arrows at 1, 2, 3 and 4, then one at the target.
  // Stopping before count keeps two from meeting there when the length is exactly 5. Without a
  // positive spacing only the target's arrow remains.
  int count = _arrowSpacing > 0 ? engine::ToInt32(std::floor((to - from).Length() / _arrowSpacing)) : 0;
  for (int i = 1; i < count; ++i) {
    PlaceArrow(from + direction * (_arrowSpacing * static_cast<float>(i)), direction.XY());
  }
  PlaceArrow(to, direction.XY());
}

void PathGuide::PlaceArrow(Vector3 position, engine::Vector2 direction) {
  engine::SceneObject* arrow = nullptr;
  // UpdatePath has just put the old row into the pool, so a copy is needed only once that runs
  // out.
  if (_arrowPool.empty()) {
    arrow = Orvo::QDUtils::InstantiateObject(_arrowTemplate.Get(), Owner());
  } else {
    arrow = _arrowPool.front();
    _arrowPool.pop_front();
  }
  if (!arrow) return;
  arrow->SetPosition(position);
  arrow->SetRightAxis(direction);
  arrow->SetActive(true);
  _activeArrows.emplace_back(arrow);
}

void PathGuide::ClearPath() {
  for (engine::SceneObject* arrow : _activeArrows) {
    if (!arrow) continue;
    arrow->SetActive(false);
    _arrowPool.emplace_back(arrow);
  }
  _activeArrows.clear();
}

void PathGuide::OnDestroy() {
  // Moves the shown arrows into the pool, so the one loop below reaches them too.
  ClearPath();
  for (engine::SceneObject* arrow : _arrowPool) engine::Destroy(arrow);
  _arrowPool.clear();
}

// Joysticks -------------------------------------------------------------------------------------------------

void JoystickController::UpdateDT(float dt) {
  if (Pause || !_unit) return;
  if (_joystick) _moveInput = {_joystick->Horizontal(), _joystick->Vertical()};
  // Scales the step and the renderer's time alike: a push of 0.5 at speed 4 over 0.1 s, with a
  // global scale of 1, moves 0.2 units.
  float push = _moveInput.Length();
  _isMoving = push > _minMoveThreshold;
  UnitRenderer* renderer = _unit->Renderer();
  UnitSound* sound = _unit->Sound();
  if (!_isMoving) {
    if (renderer) renderer->Idle();
    if (sound) sound->PlayIdle(dt);
    return;
  }

  engine::Vector2 direction = _moveInput.Normalized();
  engine::Vector3 position =
      Owner()->Position() + direction * (_unit->GetSpeed() * push * dt * Define::GlobalSpeedScale);
  if (_hasBound && _minBound && _maxBound) {
    // The lower limit wins where they cross.
    auto keepIn = [this](float value, float min, float max) {
      // With bounds 0 and 10 and a margin of 1, 12 becomes 9 and -3 becomes 1. std::clamp would be
      // undefined for crossed limits, such as bounds 0 and 1 with that margin; this gives 1.
      return std::max(min + _boundAnchor, std::min(value, max - _boundAnchor));
    };
    engine::Vector3 min = _minBound->Position(), max = _maxBound->Position();
    position.x = keepIn(position.x, min.x, max.x);
    position.y = keepIn(position.y, min.y, max.y);
  }

  Owner()->SetPosition(position);
  if (renderer) {
    renderer->Rotate(direction);
    renderer->Walk();
    renderer->SetTimeScale(push);
  }
  if (sound) sound->PlayWalk(dt);
}

void ScreenJoystick::Follow(const engine::PointerEvent& event) {
  const engine::RectTransform* rect = Owner()->GetRect();
  const engine::Canvas* canvas = engine::Canvas::Of(Owner());
  Vector2 local;
  if (!rect || !canvas || !rect->ScreenToLocal(event.Position, canvas->WorldCamera(), local)) return;
  const engine::Rect area = rect->LocalRect();
  // Half the width counts as 1 on both axes: on a width of 200, 50 to the right is 0.5. The
  // minimum width avoids dividing by zero.
  const Vector2 push = (local - area.Center()) * (2 / std::max(area.width, 1.0f));
  // Only pushes longer than 1 are shortened, so (1, 1) becomes about (0.71, 0.71) and diagonals
  // are no faster.
  Push(push / std::max(push.Length(), 1.0f));
}

void ScreenJoystick::Push(Vector2 push) {
  _push = push;
  const engine::RectTransform* rect = Owner()->GetRect();
  if (_handle && rect) _handle->SetAnchoredPosition(push * (rect->Size().x / 2));
}

}  // namespace TD
