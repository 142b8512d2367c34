#pragma once

#include <string_view>

#include "TDFramework/Core/TextId.h"
#include "TDFramework/Units/UnitController.h"
#include "engine/base/Math.h"

// What everybody in the battle does, and what only enemies do.

namespace TD {
class FakeRigibody;
class Unit;
}  // namespace TD

namespace Quillora {

// What the battle needs of a unit's controller: which unit it moves, and which team that one fights.
class IVelmoraBattleController {
public:
  virtual ~IVelmoraBattleController() = default;
  virtual void BindUnit(TD::Unit* unit, TD::TextId targetTeamId) = 0;
};

// One that keeps to a horizontal line. The direction is +1 to the right or -1.
class IVelmoraLaneMover {
public:
  virtual ~IVelmoraLaneMover() = default;
  virtual void ConfigureLane(float laneY, float moveDirectionX) = 0;
};

// What everybody in the battle does: walks along a lane, whether it has a target or not, faces the nearest
// enemy, and stands still while a weapon has somebody in range, or where it was told to stand.
class LaneController : public TD::UnitController, public IVelmoraBattleController, public IVelmoraLaneMover {
  COMPONENT(LaneController)
public:
  void UpdateDT(float dt) override;
  void Reset() override;
  void BindUnit(TD::Unit* unit, TD::TextId targetTeamId) override;
  void ConfigureLane(float laneY, float moveDirectionX) override;
  // How close to its target it walks along the lane, fighting on the way. If no weapon reaches that far it
  // goes closer. Reset together with the unit.
  void SetStand(float distance) { _stand = distance; }

protected:
  void OnWake() override;
  void OnEnable() override { ApplyUnitScale(); }

  // One step along the lane. False if somebody stands in the way.
  virtual bool Step(engine::Vector3 from, float newX, float dt);
  virtual float NextX(float x, float dt) const;  // where it gets to from there
  void RotateToTarget();
  void ApplyUnitScale();

  float _unitScale = 1;
  engine::Ref<TD::FakeRigibody> _fakeRigibody;  // none: it goes wherever it wants
  TD::TextId _targetTeamId = "Red";
  float _refreshTargetInterval = 2;         // seconds between searches
  float _refreshTargetIntervalFast = 0.1f;  // while it has no target
  float _rotateCooldown = 0.1f;             // seconds between two turns
  float _laneY = 0;
  float _moveDirectionX = 1;
  float _usualDirectionX = 1;  // when nobody names one

private:
  bool CheckCanAttack();
  bool IsAtStand(bool canAttack) const;
  bool MoveTowardsTarget(float dt);  // whether it moved
  void RefreshTarget(float dt);
  bool IsTargetInvalid() const;
  TD::Unit* FindNearestTarget() const;

  engine::Ref<TD::Unit> _targetUnit;
  float _stand = 0;  // 0: wherever a weapon has somebody in range
  float _refreshTimer = 0;
  float _rotateTimer = 0;
};

// Walks an enemy to the left, along the row in which it appeared, until the wizard is in its reach. When he
// has fallen it stays and cheers.
class VelmoraEnemyController : public LaneController {
  COMPONENT(VelmoraEnemyController)
public:
  VelmoraEnemyController() {
    _targetTeamId = "Blue";
    _moveDirectionX = _usualDirectionX = -1;
  }

  void UpdateDT(float dt) override;  // not while it is stunned
};

// A controller for units that bring none for this battle.
class VelmoraBattleUnitController : public LaneController {
  COMPONENT(VelmoraBattleUnitController)
public:
  VelmoraBattleUnitController() { _refreshTargetInterval = 1; }
};

// Writes a row of the enemy table into a unit and its weapons.
struct VelmoraEnemyConfigApplier {
  // Uses the row of this id, else that of the unit's own id. False, and nothing changed, if there is neither.
  // Scales that aren't above 0 count as 1.
  static bool Apply(TD::Unit& unit, std::string_view enemyConfigId, float hpScale, float atkScale);
};

}  // namespace Quillora
