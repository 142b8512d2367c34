#pragma once

#include "TDFramework/Core/TextId.h"
#include "TDFramework/Units/UnitController.h"
#include "engine/base/Math.h"
#include "game/Runtime/Battle/Units/IVelmoraBattleController.h"

namespace TD {
class FakeRigibody;
}

namespace Quillora {

// What everybody in the battle does: walks along a lane, whether it has a target or not, faces the nearest
// enemy, and stands still while a weapon has somebody in range.
class LaneController : public TD::UnitController, public IVelmoraBattleController, public IVelmoraLaneMover {
  COMPONENT(LaneController)
public:
  void UpdateDT(float dt) override;
  void Reset() override;
  void BindUnit(TD::Unit* unit, TD::TextId targetTeamId) override;
  void ConfigureLane(float laneY, float moveDirectionX) override;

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
  bool MoveTowardsTarget(float dt);  // whether it moved
  void RefreshTarget(float dt);
  bool IsTargetInvalid() const;
  TD::Unit* FindNearestTarget() const;

  engine::Ref<TD::Unit> _targetUnit;
  float _refreshTimer = 0;
  float _rotateTimer = 0;
};

}  // namespace Quillora
