#include "TDFramework/Units/UnitController.h"

#include "TDFramework/Units/Unit.h"

namespace TD {

DESCRIBE(UnitController) {
  FIELDS(_unit, _continueWhenDie, Pause);
}

void UnitController::SetUnit(TD::Unit* unit) {
  _unit = unit;
}

}  // namespace TD
