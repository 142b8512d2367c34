#include "TDFramework/Units/UnitController.h"

#include "TDFramework/Units/Unit.h"

namespace TD {

DESCRIBE(UnitController) {
  FIELDS(_unit, _continueWhenDie, Pause);
}

}  // namespace TD
