/*
 * Gives an enemy its last choice per frame: to cheer if no unit of the target team is left, or
 * else to walk and fight as LaneController does.
 */
#include "game/Runtime/Battle/Units/VelmoraEnemyController.h"

#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Units/Unit.h"
#include "game/Runtime/Battle/Looks/VelmoraEnemySkeletonRenderer.h"

namespace Quillora {

DESCRIBE(VelmoraEnemyController) {
  BASE(LaneController);
}
DESCRIBE(VelmoraBattleUnitController) {
  BASE(LaneController);
}

void VelmoraEnemyController::UpdateDT(float dt) {
  if (Pause || !_unit || !_unit->IsAlive() || _unit->IsStunning()) return;
  TD::TDObjectManager* battle = TD::TDObjectManager::Instance();
  // Without an object manager nobody can be looked for, so it walks on. So does a unit whose
  // renderer can't cheer.
  if (battle && !battle->GetNearestUnit(_targetTeamId, _unit->GetPosition())) {
    if (auto* look = dynamic_cast<VelmoraEnemySkeletonRenderer*>(_unit->Renderer())) return look->Cheer();
  }
  LaneController::UpdateDT(dt);
}

}  // namespace Quillora
