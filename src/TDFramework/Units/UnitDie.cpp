/*
 * Keeps a dead unit in its die picture and, after _dieTime, deletes it if _deleteWhenComplete is
 * set; the timer goes back to 0 first, so the next update doesn't delete it again.
 */
#include "TDFramework/Units/UnitDie.h"

#include "TDFramework/Renderers/UnitRenderer.h"
#include "TDFramework/Units/Unit.h"

namespace TD {

DESCRIBE(UnitDie) {
  FIELDS(_unit, _dieTime, _deleteWhenComplete);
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
  _timer = 0;
  _unit->Delete();
}

}  // namespace TD
