#pragma once

#include "TDFramework/Looks/BattleSkeletonRenderer.h"

namespace Quillora {

// Enemies never stand quite still.
class VelmoraEnemySkeletonRenderer : public TD::BattleSkeletonRenderer {
  COMPONENT(VelmoraEnemySkeletonRenderer)
public:
  VelmoraEnemySkeletonRenderer() { _idleName = _walkName; }
};

}  // namespace Quillora
