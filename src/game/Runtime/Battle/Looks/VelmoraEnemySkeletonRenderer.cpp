/*
 * Describes the enemy renderer by its base alone; it adds no fields.
 */
#include "game/Runtime/Battle/Looks/VelmoraEnemySkeletonRenderer.h"

#include "TDFramework/Units/Unit.h"
#include "engine/graphics/Rig.h"

namespace Quillora {

DESCRIBE(VelmoraEnemySkeletonRenderer) {
  BASE(TD::BattleSkeletonRenderer);
}

}  // namespace Quillora
