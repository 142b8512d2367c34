/*
 * Shows a starting unit as appearing and then as idle, and a dead one as dying until its time is
 * up and it is deleted. UnitAppear and UnitDie each keep a timer of their own, which Reset sets
 * back for the next use.
 */
#include "TDFramework/Units/UnitController.h"

#include "TDFramework/Renderers/UnitRenderer.h"
#include "TDFramework/Units/Unit.h"

namespace TD {

DESCRIBE(UnitController) {
  FIELDS(_unit, _continueWhenDie, Pause);
}
DESCRIBE(UnitAppear) {
  FIELDS(_unit, _appearTime);
}
DESCRIBE(UnitDie) {
  FIELDS(_unit, _dieTime, _deleteWhenComplete);
}

void UnitController::SetUnit(TD::Unit* unit) {
  _unit = unit;
}

void UnitAppear::SetUnit(Unit* unit) {
  _unit = unit;
}

void UnitAppear::UpdateDt(float dt) {
  _timer += dt;
  UnitRenderer* renderer = _unit ? _unit->Renderer() : nullptr;
  // The time has already been counted, so IsComplete comes true even for a unit without a
  // renderer.
  if (!renderer) return;
  if (_timer < _appearTime) {
    renderer->Appear();
  } else {
    renderer->Idle();
  }
}

void UnitDie::SetUnit(Unit* unit) {
  _unit = unit;
}

void UnitDie::UpdateDt(float dt) {
  if (!_unit) return;
  if (UnitRenderer* renderer = _unit->Renderer()) renderer->Die();
  if (_dieTime <= 0) return;
  _timer += dt;
  if (_timer < _dieTime || !_deleteWhenComplete) return;
  // Back to 0 before Delete, so that another update doesn't delete the unit again at once.
  _timer = 0;
  _unit->Delete();
}

}  // namespace TD
