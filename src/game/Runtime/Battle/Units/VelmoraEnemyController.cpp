#include "game/Runtime/Battle/Units/VelmoraEnemyController.h"

#include "TDFramework/Units/Unit.h"

namespace Quillora {

DESCRIBE(VelmoraEnemyController) {
  BASE(LaneController);
}
DESCRIBE(VelmoraBattleUnitController) {
  BASE(LaneController);
}

void VelmoraEnemyController::UpdateDT(float dt) {
  if (_unit && !_unit->IsStunning()) LaneController::UpdateDT(dt);
}

}  // namespace Quillora
