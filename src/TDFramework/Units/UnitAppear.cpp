/*
 * Counts the time since Reset and asks the unit's renderer for the appear picture until
 * _appearTime is reached, then for the idle one; without a renderer only the time runs.
 */
#include "TDFramework/Units/UnitAppear.h"

#include "TDFramework/Renderers/UnitRenderer.h"
#include "TDFramework/Units/Unit.h"

namespace TD {

DESCRIBE(UnitAppear) {
  FIELDS(_unit, _appearTime);
}

void UnitAppear::SetUnit(Unit* unit) {
  _unit = unit;
}

void UnitAppear::UpdateDt(float dt) {
  _timer += dt;
  UnitRenderer* renderer = _unit ? _unit->Renderer() : nullptr;
  if (!renderer) return;
  if (_timer < _appearTime) {
    renderer->Appear();
  } else {
    renderer->Idle();
  }
}

}  // namespace TD
