#pragma once

#include <vector>

#include "TDFramework/Core/TextId.h"
#include "TDFramework/Units/Unit.h"
#include "TDFramework/Units/UnitController.h"
#include "hexgame/Config/StageTables.h"
#include "hexgame/Config/TroopTables.h"

namespace TD {
class FakeRigibody;
class Weapon;
}  // namespace TD

namespace Tarnholm {

class BuildingManager;

// What plays where somebody leaves the battle. The name is that of its template.
enum class VisualEffectId { None, Disappear };

// Leads a fighter over the board: to the nearest of the other side, around buildings that block the way. It
// stands while one of its weapons has somebody in reach.
class BoardUnitController : public TD::UnitController {
  COMPONENT(BoardUnitController)
public:
  void UpdateDT(float dt) override;

protected:
  // A fighter fresh from the pool comes onto the board.
  void Enter();
  void SetTarget(TD::Unit* target) { _targetUnit = target; }
  // Called while a weapon has `foe` in reach.
  virtual void OnFight(TD::Unit& foe) {}

private:
  TD::Weapon* FindReadyWeapon() const;  // one with somebody in reach
  void RefreshTarget(float dt);
  void RefreshCrowd(float dt);
  // Both answer whether it walks.
  bool MoveTowardsTarget(float dt);
  bool MakeRoom(float dt, const TD::Unit* foe, float reach);
  bool Step(engine::Vector2 direction, float dt);
  void NoticeBlock(const BuildingManager& buildings, float dt);
  void RotateTo(const TD::Unit& unit);
  void ShowDisappear();

  float _unitScale = 1;
  TD::TextId _targetTeamId;
  float _refreshTargetInterval = 2;         // seconds until a nearer one is noticed
  float _refreshTargetIntervalFast = 0.1f;  // and a new one, without any
  float _rotateCooldown = 0.1f;
  float _elbowRoom = 0.6f;  // the distance that it keeps from its own side
  engine::Ref<TD::FakeRigibody> _fakeRigibody;
  VisualEffectId _deleteEffectId = VisualEffectId::Disappear;

  engine::Ref<TD::Unit> _targetUnit;
  float _refreshTimer = 0;
  float _rotateTimer = 0;
  float _crowdTimer = 0;
  bool _makesRoom = false;
  std::vector<engine::Vector2> _detour;  // points that it walks to first
  engine::Vector2 _blockedPlace;         // where something stood in his way
  float _blockedSeconds = 0;             // and for how long it has
  engine::Vector2 _crowd;                // away from those who stand too close; longer than 1 in a throng
};

// One of the horde. Its stats are those of its row in ConfigEnemy, times those of its wave.
class EnemyController : public BoardUnitController {
  COMPONENT(EnemyController)
public:
  Tarnholm::EnemyId EnemyId() const { return _enemyId; }
  UnitClass EnemyClass() const { return _enemyClass; }
  int RogueliteExp() const { return _rogueliteExp; }  // for whoever kills it

  // Call it for each enemy that comes, before it is started.
  void ApplyStatScale(float hpScale, float atkScale);

protected:
  // It chases whom it could strike.
  void OnFight(TD::Unit& foe) override { SetTarget(&foe); }

private:
  Tarnholm::EnemyId _enemyId = Tarnholm::EnemyId::None;
  UnitClass _enemyClass = UnitClass::None;
  int _rogueliteExp = 0;
};

}  // namespace Tarnholm
