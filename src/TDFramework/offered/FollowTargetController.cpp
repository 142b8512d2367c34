/*
 * Walks a unit towards a target chosen from weighted groups and halts it once it is near enough
 * or, if so set, once a weapon can attack. Each step first checks for a halt, then refreshes the
 * target and its position, and then moves either through the agent or straight by itself. The
 * agent keeps its own destination and moves in its own update, so the controller only starts,
 * stops and redirects it. Two timers share _loopTime: one for choosing a target, one for asking
 * for a path.
 */
#include "TDFramework/offered/FollowTargetController.h"

#include <algorithm>

#include "TDFramework/Core/CombatMath.h"
#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Renderers/UnitRenderer.h"
#include "TDFramework/Units/Unit.h"
#include "TDFramework/Weapons/Weapon.h"
#include "engine/base/Random.h"
#include "engine/time/Time.h"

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

// While halted it returns before FindTarget, so both timers stand still and the target stays as it
// was.
void FollowTargetController::UpdateDT(float dt) {
  if (Pause || CheckCanAttack()) {
    if (_agent) _agent->SetStopped(true);
    return;
  }
  // Must come before the distance check, which reads the _targetPos that this call refreshes.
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
  if (_timerRefreshTarget >= _loopTime) {
    _timerRefreshTarget = 0;
    // Dropping the target makes the check below choose again, so a unit that has come nearer can
    // take over while the old target still lives.
    _target = nullptr;
  }
  TD::Unit* previous = _target;
  bool isValid = _target && _target->Owner()->IsActiveInHierarchy() && _target->IsAlive();
  if (force || !isValid) {
    _target = ChooseTarget();
    if (previous && _target != previous) _timer = _loopTime;  // a new path at once
  }
  if (_target) _targetPos = _target->Owner()->Position();
}

// Tiers are tried in their order, and a later one counts only if the earlier ones yield nobody,
// however near its units are.
TD::Unit* FollowTargetController::ChooseTarget() {
  TDObjectManager* manager = TDObjectManager::Instance();
  if (!manager) return nullptr;
  Vector2 here = Owner()->Position().XY();
  // Static to reuse its memory. All controllers share it, so it is cleared for each tier and its
  // content means nothing after the call.
  static std::vector<TD::Unit*> units;
  for (const TargetWeight& tier : _lstSortingTarget) {
    units.clear();
    for (TextId group : tier.GroupIds) {
      const UnitList& members = manager->GetUnitsByUnitGroup(group);
      units.insert(units.end(), members.begin(), members.end());
    }
    // Also keeps the random draw below from picking out of an empty list.
    if (units.empty()) continue;
    if (_targetFind == TargetFind::Random) {
      return units[static_cast<size_t>(engine::Random::Range(0, static_cast<int>(units.size())))];
    }
    TD::Unit* nearest = nullptr;
    float best = 0;
    for (TD::Unit* unit : units) {
      // Squared lengths order units as the lengths do, without a root: 3 and 4 compare as 9 and
      // 16. On a tie the earlier unit stays.
      float distance = (unit->Owner()->Position().XY() - here).LengthSquared();
      if ((nearest && distance >= best) || !unit->Owner()->IsActiveInHierarchy() || !unit->IsAlive())
        continue;
      nearest = unit;
      best = distance;
    }
    if (nearest) return nearest;
  }
  return nullptr;
}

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
  // Cleared first, so an agent that is stopped, has no path or arrives in this update reports no
  // velocity.
  _velocity = {};
  if (!_hasPath || _isStopped) return;
  engine::Vector3 position = Owner()->Position(), way = _destination - position;
  float step = _speed * engine::Time::Delta();
  // Snaps to the destination instead of overshooting: at speed 2 and a delta of 0.1 the step is
  // 0.2, so a rest of 0.15 ends the path. A way of length 0 ends here too and is never normalized.
  if (way.Length() <= step) {
    Owner()->SetPosition(_destination);
    _hasPath = false;
    return;
  }
  _velocity = way.Normalized() * _speed;
  Owner()->SetPosition(position + way.Normalized() * step);
}

}  // namespace TD
