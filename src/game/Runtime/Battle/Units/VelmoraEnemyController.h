#pragma once

#include "game/Runtime/Battle/Units/LaneController.h"

namespace Quillora {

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

// The same for units that bring no controller for this battle.
class VelmoraBattleUnitController : public LaneController {
  COMPONENT(VelmoraBattleUnitController)
public:
  VelmoraBattleUnitController() { _refreshTargetInterval = 1; }
};

}  // namespace Quillora
