/*
 * Tells whether units are on the field or alive, and readies a unit to fight for its side.
 * PrepareController finds or adds a suitable controller, wakes it, binds it to the opposing team
 * and sets its lane before the unit receives it.
 */
#include "game/Runtime/Battle/Stage/BattleSides.h"

#include "TDFramework/Units/Unit.h"
#include "game/Runtime/Battle/Units/VelmoraEnemyController.h"

namespace Quillora {

DESCRIBE(BattleSides) {
  FIELDS(_playerTeamId, _enemyTeamId);
}

bool IsUnitAvailable(const TD::Unit* unit) {
  return unit && unit->Owner()->IsActiveInHierarchy();
}

bool IsUnitAlive(const TD::Unit* unit) {
  return IsUnitAvailable(unit) && unit->IsAlive();
}

void BattleSides::PrepareController(TD::Unit& unit, float laneY) const {
  bool isEnemy = unit.TeamId() == _enemyTeamId;
  TD::UnitController* controller = unit.Controller();
  if (!controller) controller = unit.GetComponent<TD::UnitController>();
  auto* fighter = dynamic_cast<IVelmoraBattleController*>(controller);
  if (!fighter) {
    // The unsuitable controller stays on the object but is switched off, so that it doesn't run
    // beside the substitute.
    if (controller) controller->SetEnabled(false);
    auto* substitute = unit.Owner()->GetOrAddComponent<VelmoraBattleUnitController>();
    controller = substitute;
    fighter = substitute;
  }
  controller->SetEnabled(true);
  controller->Pause = false;  // it may have gone back to its pool during a pause
  fighter->BindUnit(&unit, isEnemy ? _playerTeamId : _enemyTeamId);
  if (auto* mover = dynamic_cast<IVelmoraLaneMover*>(controller)) {
    // An enemy's row is read from where it stands now, so place it before this call.
    mover->ConfigureLane(isEnemy ? unit.Owner()->Position().y : laneY, isEnemy ? -1.0f : 1.0f);
  }
  unit.SetController(controller);
}

}  // namespace Quillora
