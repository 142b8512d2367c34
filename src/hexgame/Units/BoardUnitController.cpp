/*
 * Moves a unit over the board, frame by frame. If one of its weapons can attack, the unit faces
 * that weapon's first target and at most steps aside to make room; otherwise it looks for the
 * nearest target and walks there. Both ways end in Step, which keeps the unit on the board and
 * leads it around blocked places. The push away from neighbours, _crowd, is renewed at intervals
 * and bends the path, while _detour holds a route of points when simple avoidance gets stuck.
 * Enter resets this state and must run before the first update.
 */
#include "hexgame/Units/BoardUnitController.h"

#include <algorithm>
#include <cmath>

#include "TDFramework/Controllers/Movement.h"
#include "TDFramework/Core/CombatMath.h"
#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Core/VisualEffects.h"
#include "TDFramework/Radars/Radar.h"
#include "TDFramework/Renderers/UnitRenderer.h"
#include "TDFramework/Weapons/Weapon.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "hexgame/Battle/GamePlayManager.h"
#include "hexgame/Board/HexGridBehaviour.h"
#include "hexgame/Building/BuildingManager.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/Units/TroopController.h"

namespace Tarnholm {

using engine::Vector2;
using engine::Vector3;

DESCRIBE(EnemyController) {
  BASE(BoardUnitController);
}

constexpr float CrowdInterval = 0.1f;

DESCRIBE(BoardUnitController) {
  BASE(UnitController);
  FIELDS(_unitScale, _targetTeamId, _refreshTargetInterval, _refreshTargetIntervalFast, _rotateCooldown,
         _elbowRoom, _fakeRigibody, _deleteEffectId);
}

void BoardUnitController::Enter() {
  Owner()->SetLocalScale({_unitScale, _unitScale, 1});
  _unit->OnDelete.Add(this, &BoardUnitController::ShowDisappear);
  _targetUnit = nullptr;
  _refreshTimer = _rotateTimer = 0;
  // Else a whole wave would look around in one frame.
  _crowdTimer = engine::Random::Range(0.0f, CrowdInterval);
  _crowd = {};
  _detour.clear();
  _blockedSeconds = 0;
}

void BoardUnitController::UpdateDT(float dt) {
  if (Pause || !_unit) return;
  if (_rotateTimer > 0) _rotateTimer -= dt;
  RefreshCrowd(dt);
  bool walks = false;
  TD::Weapon* weapon = FindReadyWeapon();
  // front() needs a list that isn't empty, so this relies on CanAttack being true only while the
  // radar has a target.
  if (TD::Unit* foe = weapon ? weapon->Radar()->LstTarget().front().Get() : nullptr) {
    _detour.clear();
    OnFight(*foe);
    // The reach is that of the weapon that found the foe, so making room doesn't take him out of
    // its range.
    walks = MakeRoom(dt, foe, weapon->GetAttackRange());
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

TD::Weapon* BoardUnitController::FindReadyWeapon() const {
  for (const engine::Ref<TD::Weapon>& weapon : _unit->Weapons()) {
    // The first ready weapon in the unit's order wins, whatever its range.
    if (weapon && weapon->CanAttack()) return weapon;
  }
  return nullptr;
}

void BoardUnitController::RefreshTarget(float dt) {
  // A target that can no longer be attacked is dropped at once, not at the next search. The
  // shorter wait then applies, and the time gathered so far counts towards it.
  if (_targetUnit && !_targetUnit->IsTargetable()) _targetUnit = nullptr;
  _refreshTimer += dt;
  if (_refreshTimer < (_targetUnit ? _refreshTargetInterval : _refreshTargetIntervalFast)) return;
  _refreshTimer = 0;
  TD::TDObjectManager* combat = TD::TDObjectManager::Instance();
  TD::Unit* nearest = combat ? combat->GetNearestUnit(_targetTeamId, _unit->GetPosition(), _unit) : nullptr;
  // The old route led to the old target.
  if (nearest != _targetUnit.Get()) _detour.clear();
  _targetUnit = nearest;
}

// Whoever walks goes around his own people, so that a horde spreads and encircles what it attacks.
void BoardUnitController::RefreshCrowd(float dt) {
  _crowdTimer -= dt;
  if (_crowdTimer > 0) return;
  _crowdTimer = CrowdInterval;
  _crowd = {};

  TD::TDObjectManager* combat = TD::TDObjectManager::Instance();
  if (!engine::Expect(combat)) return;
  Vector2 here = Owner()->Position().XY();
  float side = 1;  // two on the same spot part to the left and to the right
  for (const TD::Unit* other : combat->GetUnitsByUnitGroup(_unit->UnitGroup())) {
    if (other == _unit.Get()) {
      // Of two on one spot, the one later in the list meets the other before itself and is pushed
      // by +1; the earlier one meets itself first and is pushed by -1. This needs the same list
      // order for both.
      side = -1;
      continue;
    }
    Vector2 away = here - other->Owner()->Position().XY();
    if (away.LengthSquared() >= _elbowRoom * _elbowRoom) continue;
    float distance = away.Length();
    if (distance < 0.01f) away = {side, 0};
    // The nearer, the stronger: with an _elbowRoom of 1, a neighbour at 0.25 pushes by 0.75 and
    // one at 0.9 by 0.1. Pushes from opposite sides cancel out.
    _crowd += away.Normalized() * (1 - distance / _elbowRoom);
  }
}

// Steps aside, but never out of reach of whom he fights: at the edge he goes around him, until all stand in a
// circle.
bool BoardUnitController::MakeRoom(float dt, const TD::Unit* foe, float reach) {
  constexpr float Margin = 0.2f;
  // Once he has begun he goes on until it is comfortable: else he would start and stop all the time.
  const float tooClose = _makesRoom ? 0.12f : 0.35f;
  _makesRoom = false;
  if (_crowd.LengthSquared() < tooClose * tooClose) return false;
  Vector2 aside = _crowd.Normalized();
  // Tried a little ahead, 0.2, since a single step is too short to show where it leads. Without a
  // foe there is no reach to keep.
  if (foe && Vector2::Distance(_unit->GetPosition() + aside * Margin, foe->GetPosition()) > reach) {
    const Vector2 outwards = (_unit->GetPosition() - foe->GetPosition()).Normalized();
    // Takes away the part that points from or to the foe, so that only the sideways part is left.
    // A push of (0.5, 0.3) with the foe due left becomes (0, 0.3): too weak to start, enough to go
    // on.
    aside = _crowd - outwards * Vector2::Dot(_crowd, outwards);
    if (aside.LengthSquared() < tooClose * tooClose) return false;
    aside = aside.Normalized();
  }
  return _makesRoom = Step(aside, dt);
}

bool BoardUnitController::MoveTowardsTarget(float dt) {
  if (!_targetUnit) {
    _detour.clear();
    return MakeRoom(dt, nullptr, 0);
  }
  const Vector2 here = Owner()->Position().XY();
  // A point counts as reached from 0.25 away, as a step may pass it without hitting it exactly.
  if (!_detour.empty() && Vector2::Distance(here, _detour.front()) < 0.25f) _detour.erase(_detour.begin());
  const bool isStraight = _detour.empty();
  const Vector2 way = (isStraight ? _targetUnit->Owner()->Position().XY() : _detour.front()) - here;
  // The push of the crowd bends only the straight way. On a detour it is left out, since it could
  // press the unit off the route and into the blocks.
  if (!Step((way.Normalized() + (isStraight ? _crowd : Vector2())).Normalized(), dt)) return false;
  RotateTo(*_targetUnit);
  return true;
}

bool BoardUnitController::Step(Vector2 direction, float dt) {
  Vector3 position = Owner()->Position();
  // The direction must have length 1, or the speed would change with it.
  float length = _unit->GetSpeed() * TD::Define::GlobalSpeedScale * dt;
  Vector3 next(position.XY() + direction * length, position.z);
  if (const BuildingManager* buildings = BuildingManager::InBattle()) {
    // A throng would push its outermost off the screen.
    if (const std::optional<engine::Rect> board = buildings->GridBehaviour()->Bounds()) {
      constexpr float Body = 0.35f;
      // The centre stays 0.35 inside the edge: on a board from 0 to 10, between 0.35 and 9.65. The
      // board must be wider and higher than 0.7 for the bounds to be in order.
      next.x = std::clamp(next.x, board->x + Body, board->Right() - Body);
      next.y = std::clamp(next.y, board->y + Body, board->Top() - Body);
      // Pressed against the edge with nowhere to go, the unit reports no movement and so stands
      // idle instead of walking on the spot.
      if (next == position) return false;
    }
    // The way around leads towards the target, not just a step ahead.
    Vector3 goal = _targetUnit ? _targetUnit->Owner()->Position() : next, around;
    // While a detour is followed, blocks aren't tested here: the route already leads around them,
    // and a second avoidance could pull the unit off it.
    if (_detour.empty() && buildings->IsBlockedWorldPosition(next.XY())) {
      // A route found here serves from the next step on; this one still uses the simple way
      // around.
      NoticeBlock(*buildings, dt);
      if (!buildings->TryGetMovePositionAvoidingBlocks(position, goal, length, around)) return false;
      next = around;
    }
  }

  if (_fakeRigibody) return _fakeRigibody->Move(next, dt);
  Owner()->SetPosition(next);
  return true;
}

// Before several rocks, or at the corner of one, he might turn back and forth for ever. Then he looks for a
// way from tile to tile.
void BoardUnitController::NoticeBlock(const BuildingManager& buildings, float dt) {
  const Vector2 here = Owner()->Position().XY();
  // Blocked time adds up as long as the unit stays within 0.4 of the place where it began. Free
  // steps in between neither count nor reset it, so turning back and forth at a corner still
  // reaches 0.6 s.
  if (Vector2::Distance(here, _blockedPlace) > 0.4f) {
    _blockedPlace = here;
    _blockedSeconds = 0;
  }
  _blockedSeconds += dt;
  if (_blockedSeconds < 0.6f || !_targetUnit) return;
  // Starts over even if no route is found, so the costly search runs at most once in 0.6 s of
  // blocked steps.
  _blockedSeconds = 0;
  _detour = buildings.FindWayAroundBlocks(here, _targetUnit->Owner()->Position().XY());
}

void BoardUnitController::RotateTo(const TD::Unit& unit) {
  constexpr float StraightAhead = 0.15f;  // above or below him: it doesn't matter which way he looks
  const Vector2 way = unit.GetPosition() - _unit->GetPosition();
  // The cooldown starts only with a real turn, so a foe straight above doesn't delay the next one.
  if (_rotateTimer > 0 || !_unit->Renderer() || std::abs(way.x) < StraightAhead) return;
  _unit->Renderer()->Rotate(way);
  _rotateTimer = _rotateCooldown;
}

void BoardUnitController::ShowDisappear() {
  TD::TDObjectManager* combat = TD::TDObjectManager::Instance();
  if (!combat || _deleteEffectId == VisualEffectId::None) return;
  TD::VisualEffectObject* effect = combat->CreateVisualEffect(engine::EnumName(_deleteEffectId));
  if (!effect) return;
  // The effect is an object of its own, so it takes over the unit's place and scale.
  effect->Owner()->SetPosition(_unit->GetPosition());
  effect->Owner()->SetLocalScale(_unitScale);
  effect->Play();
}

void EnemyController::ApplyStatScale(float hpScale, float atkScale) {
  auto id = engine::ParseEnum<Tarnholm::EnemyId>(_unit->ID().Text());
  // An id that is no EnemyId, or has no row, keeps the stats the unit has; health and movement are
  // still reset below.
  if (const ConfigEnemyRecord* enemy = id ? ConfigManager::Enemy->GetById(*id) : nullptr) {
    _enemyId = enemy->Id;
    _enemyClass = enemy->Class;
    _rogueliteExp = std::max(0, enemy->RogueliteExp);
    _unit->Stat().Speed = enemy->Speed;
    // A scale of 0 or less counts as 1: 100 HP become 150 at a scale of 1.5 and stay 100 at 0.
    _unit->Stat().MaxHP = enemy->HP * (hpScale > 0 ? hpScale : 1);
    _unit->Stat().Attack = enemy->Attack * (atkScale > 0 ? atkScale : 1);
    for (const engine::Ref<TD::Weapon>& weapon : _unit->Weapons()) {
      if (weapon) ApplyWeaponRow(*weapon, *enemy);
    }
  }
  // Must follow the new MaxHP, so that the unit starts with the scaled health.
  _unit->ResetHP();
  Enter();
}

}  // namespace Tarnholm
