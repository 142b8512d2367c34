/*
 * Walks units along a horizontal lane and picks whom they face, frame by frame in UpdateDT(). The
 * weapons are asked first; only if they give no reason to stand still is the target looked up
 * again and a step made, and the outcome picks the walk or idle animation. A step goes through two
 * virtual hooks, NextX() and Step(), so a subclass can limit the path without repeating the loop.
 * Enemies check for stun and for a beaten opponent before that loop, and get their stats from a
 * table row.
 */
#include "game/Runtime/Battle/Units/LaneController.h"

#include <algorithm>
#include <cmath>

#include "TDFramework/Controllers/Movement.h"
#include "TDFramework/Core/CombatMath.h"
#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Radars/Radar.h"
#include "TDFramework/Renderers/UnitRenderer.h"
#include "TDFramework/Units/Unit.h"
#include "TDFramework/Weapons/Weapon.h"
#include "engine/base/Text.h"
#include "game/Runtime/Battle/VelmoraFighterRenderers.h"
#include "game/Runtime/Config/BattleTables.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"

namespace Quillora {

using engine::Vector3;

DESCRIBE(LaneController) {
  BASE(TD::UnitController);
  FIELDS(_unitScale, _fakeRigibody, _targetTeamId, _refreshTargetInterval, _refreshTargetIntervalFast,
         _rotateCooldown, _moveDirectionX);
}
DESCRIBE(VelmoraEnemyController) {
  BASE(LaneController);
}
DESCRIBE(VelmoraBattleUnitController) {
  BASE(LaneController);
}

void LaneController::OnWake() {
  if (!_unit) _unit = GetComponent<TD::Unit>();
  if (_unit) _unit->SetController(this);
  _laneY = Owner()->Position().y;
}

void LaneController::ApplyUnitScale() {
  Owner()->SetLocalScale({_unitScale, _unitScale, 1});
}

// Reads the lane from where the owner stands now and sets the stand distance back to 0, so
// ConfigureLane() and SetStand() have to come after it.
void LaneController::BindUnit(TD::Unit* unit, TD::TextId targetTeamId) {
  _unit = unit;
  _targetTeamId = targetTeamId;
  _targetUnit = nullptr;
  _refreshTimer = _rotateTimer = _stand = 0;
  ApplyUnitScale();
  _laneY = Owner()->Position().y;
  if (unit) unit->SetController(this);
}

void LaneController::ConfigureLane(float laneY, float moveDirectionX) {
  _laneY = laneY;
  // Only the sign counts: -3 becomes -1, and 0 falls back to the usual direction, which is -1 for
  // enemies.
  _moveDirectionX = moveDirectionX == 0 ? _usualDirectionX : moveDirectionX > 0 ? 1.0f : -1.0f;
  Vector3 position = Owner()->Position();
  Owner()->SetPosition({position.x, laneY, position.z});
}

void LaneController::Reset() {
  _targetUnit = nullptr;
  _refreshTimer = _rotateTimer = 0;
}

void LaneController::UpdateDT(float dt) {
  if (Pause || !_unit || !_unit->IsAlive()) return;
  if (_rotateTimer > 0) _rotateTimer -= dt;
  bool moved = false;
  // CheckCanAttack() runs first because it may change _targetUnit, which IsAtStand() then measures
  // against.
  if (!IsAtStand(CheckCanAttack())) {
    RefreshTarget(dt);
    moved = MoveTowardsTarget(dt);
  }
  TD::UnitRenderer* renderer = _unit->Renderer();
  if (!renderer) return;
  if (moved) {
    renderer->Walk();
  } else {
    renderer->Idle();
  }
}

// Targets --------------------------------------------------------------------------------------------------

// Whom the first weapon shoots at, it also faces.
bool LaneController::CheckCanAttack() {
  for (const engine::Ref<TD::Weapon>& weapon : _unit->Weapons()) {
    if (!weapon || !weapon->CanAttack()) continue;
    // front() needs a non-empty list, so this relies on CanAttack() being true only when the radar
    // has a target.
    TD::Unit* target = weapon->Radar()->LstTarget().front();
    if (target != _targetUnit) {
      _targetUnit = target;
      RotateToTarget();
    }
    return true;
  }
  return false;
}

// With a stand distance of 3 and the target at x = 10, a unit at 6 walks on although it could
// shoot, and stops at 7. A weapon in the middle of an attack holds it in place at any distance.
bool LaneController::IsAtStand(bool canAttack) const {
  if (_stand <= 0 || IsTargetInvalid()) return canAttack;
  for (const engine::Ref<TD::Weapon>& weapon : _unit->Weapons()) {
    if (weapon && weapon->IsAttacking()) return true;
  }
  return canAttack && std::abs(_targetUnit->GetPosition().x - Owner()->Position().x) <= _stand;
}

bool LaneController::IsTargetInvalid() const {
  return !_targetUnit || !_targetUnit->IsTargetable();
}

void LaneController::RefreshTarget(float dt) {
  _refreshTimer += dt;
  bool isInvalid = IsTargetInvalid();
  // The timer also runs while the target is valid, so one lost 0.5 s after the last search is
  // replaced at once, 0.5 being over the fast interval of 0.1.
  if (_refreshTimer >= (isInvalid ? _refreshTargetIntervalFast : _refreshTargetInterval)) {
    _refreshTimer = 0;
    _targetUnit = FindNearestTarget();
  } else if (isInvalid) {
    _targetUnit = nullptr;
  }
}

TD::Unit* LaneController::FindNearestTarget() const {
  TD::TDObjectManager* manager = TD::TDObjectManager::Instance();
  return manager ? manager->GetNearestUnit(_targetTeamId, _unit->GetPosition(), _unit) : nullptr;
}

void LaneController::RotateToTarget() {
  TD::UnitRenderer* renderer = _unit->Renderer();
  if (!renderer) return;
  if (IsTargetInvalid()) {
    // Without a target it looks along the lane at once; the cooldown only spaces out turns towards
    // a target.
    renderer->Rotate(engine::Vector2(_moveDirectionX, 0));
  } else if (_rotateTimer <= 0) {
    renderer->Rotate(_targetUnit->GetPosition() - _unit->GetPosition());
    _rotateTimer = std::max(_rotateCooldown, 0.0f);
  }
}

// Walking --------------------------------------------------------------------------------------------------

float LaneController::NextX(float x, float dt) const {
  return x + _moveDirectionX * _unit->GetSpeed() * dt * TD::Define::GlobalSpeedScale;
}

bool LaneController::Step(Vector3 from, float newX, float dt) {
  if (_fakeRigibody) return _fakeRigibody->Move({newX, from.y, from.z}, dt);
  Owner()->SetPosition({newX, from.y, from.z});
  return true;
}

bool LaneController::MoveTowardsTarget(float dt) {
  constexpr float EpsilonSquared = 0.000001f;
  Vector3 from = Owner()->Position();
  if (!Step(from, NextX(from.x, dt), dt)) return false;
  Vector3 to = Owner()->Position();
  const bool isPushed = _unit->Knockback();  // it ends where it leads, beside the lane too
  // The position is read again because Move() may have led elsewhere. NextX() with dt = 0 adds no
  // distance, yet lets an override limit x once more, and y snaps back to the lane unless a
  // knockback is running.
  to = {NextX(to.x, 0), isPushed ? to.y : _laneY, to.z};
  Owner()->SetPosition(to);
  RotateToTarget();
  return (to - from).LengthSquared() > EpsilonSquared;
}

// VelmoraEnemyController -----------------------------------------------------------------------------------

void VelmoraEnemyController::UpdateDT(float dt) {
  if (Pause || !_unit || !_unit->IsAlive() || _unit->IsStunning()) return;
  TD::TDObjectManager* battle = TD::TDObjectManager::Instance();
  if (battle && !battle->GetNearestUnit(_targetTeamId, _unit->GetPosition())) {
    // Only this renderer can cheer; an enemy with another one goes on to the usual update.
    if (auto* look = dynamic_cast<VelmoraEnemySkeletonRenderer*>(_unit->Renderer())) return look->Cheer();
  }
  LaneController::UpdateDT(dt);
}

// VelmoraEnemyConfigApplier --------------------------------------------------------------------------------

bool VelmoraEnemyConfigApplier::Apply(TD::Unit& unit, std::string_view enemyConfigId, float hpScale,
                                      float atkScale) {
  const auto& table = VelmoraConfigManager::Enemy;
  if (!table) return false;
  const ConfigEnemyRecord* row = table->Get(engine::Trim(enemyConfigId));
  if (!row) row = table->Get(engine::Trim(unit.ID().Text()));
  if (!row) return false;

  TD::UnitStat& stat = unit.Stat();
  // HP 50 at scale 1.5 gives 75, and at scale 0 stays 50. Only the maximum is written here, not
  // the current hit points.
  stat.MaxHP = std::max(row->HP * (hpScale > 0 ? hpScale : 1), 1.0);
  stat.Attack = std::max(row->Attack * (atkScale > 0 ? atkScale : 1), 0.0);
  stat.Speed = std::max(row->Speed, 0.0f);
  for (const engine::Ref<TD::Weapon>& weapon : unit.Weapons()) {
    if (!weapon) continue;
    TD::WeaponData& data = weapon->Data();
    data.AttackSpeed = row->AttackSpeed;
    data.AttackRange = row->AttackRange;
    data.MaxReloadCount = row->MaxReloadCount;
    data.ReloadTime = row->ReloadTime;
    // Has to follow the new AttackRange, which it applies.
    weapon->ApplyAttackRange();
  }
  return true;
}

}  // namespace Quillora
