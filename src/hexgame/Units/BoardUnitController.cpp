#include "hexgame/Units/BoardUnitController.h"

#include "TDFramework/Controllers/FakeRigibody.h"
#include "TDFramework/Core/Define.h"
#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Core/VisualEffectObject.h"
#include "TDFramework/Radars/Radar.h"
#include "TDFramework/Renderers/UnitRenderer.h"
#include "TDFramework/Units/Unit.h"
#include "TDFramework/Weapons/Weapon.h"
#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/Building/BuildingManager.h"

namespace Tarnholm {

using engine::Vector2;
using engine::Vector3;

DESCRIBE_ENUM(VisualEffectId, None, Disappear)
DESCRIBE(BoardUnitController) {
  BASE(UnitController);
  FIELDS(_unitScale, _targetTeamId, _refreshTargetInterval, _refreshTargetIntervalFast, _rotateCooldown,
         _fakeRigibody, _deleteEffectId);
}

void BoardUnitController::Enter() {
  Owner()->SetLocalScale({_unitScale, _unitScale, 1});
  _unit->OnDelete.Add(this, &BoardUnitController::ShowDisappear);
}

void BoardUnitController::ForgetTarget() {
  _targetUnit = nullptr;
  _refreshTimer = _rotateTimer = 0;
}

void BoardUnitController::UpdateDT(float dt) {
  if (Pause || !_unit) return;
  if (_rotateTimer > 0) _rotateTimer -= dt;
  bool walks = false;
  if (TD::Unit* foe = FindFoeInReach()) {
    OnFight(*foe);
    RotateTo(*foe);
  } else {
    RefreshTarget(dt);
    walks = MoveTowardsTarget(dt);
  }
  TD::UnitRenderer* renderer = _unit->Renderer();
  if (!renderer) return;
  if (walks) {
    renderer->Walk();
  } else {
    renderer->Idle();
  }
}

TD::Unit* BoardUnitController::FindFoeInReach() const {
  for (const engine::Ref<TD::Weapon>& weapon : _unit->Weapons()) {
    if (weapon && weapon->CanAttack()) return weapon->Radar()->LstTarget().front();
  }
  return nullptr;
}

void BoardUnitController::RefreshTarget(float dt) {
  if (_targetUnit && !_targetUnit->IsTargetable()) _targetUnit = nullptr;
  _refreshTimer += dt;
  if (_refreshTimer < (_targetUnit ? _refreshTargetInterval : _refreshTargetIntervalFast)) return;
  _refreshTimer = 0;
  TD::TDObjectManager* combat = TD::TDObjectManager::Instance();
  _targetUnit = combat ? combat->GetNearestUnit(_targetTeamId, _unit->GetPosition(), _unit) : nullptr;
}

bool BoardUnitController::MoveTowardsTarget(float dt) {
  if (!_targetUnit) return false;
  Vector3 position = Owner()->Position();
  Vector2 target = _targetUnit->Owner()->Position().XY();
  float step = _unit->GetSpeed() * TD::Define::GlobalSpeedScale * dt;
  Vector3 next(position.XY() + (target - position.XY()).Normalized() * step, position.z);
  GamePlayManager* battle = GamePlayManager::Instance();
  if (BuildingManager* buildings = battle ? battle->BuildingManager() : nullptr) {
    Vector3 around;
    if (buildings->TryGetMovePositionAvoidingBlocks(position, target, step, around)) {
      next = around;
    } else if (buildings->IsBlockedWorldPosition(next.XY())) {
      return false;
    }
  }
  if (!_fakeRigibody) {
    Owner()->SetPosition(next);
  } else if (!_fakeRigibody->Move(next, dt)) {
    return false;
  }
  RotateTo(*_targetUnit);
  return true;
}

void BoardUnitController::RotateTo(const TD::Unit& unit) {
  if (_rotateTimer > 0 || !_unit->Renderer()) return;
  _unit->Renderer()->Rotate(unit.GetPosition() - _unit->GetPosition());
  _rotateTimer = _rotateCooldown;
}

void BoardUnitController::ShowDisappear() {
  TD::TDObjectManager* combat = TD::TDObjectManager::Instance();
  if (!combat || _deleteEffectId == VisualEffectId::None) return;
  TD::VisualEffectObject* effect = combat->CreateVisualEffect(engine::EnumName(_deleteEffectId));
  if (!effect) return;
  effect->Owner()->SetPosition(_unit->GetPosition());
  effect->Owner()->SetLocalScale(_unitScale);
  effect->Play();
}

}  // namespace Tarnholm
