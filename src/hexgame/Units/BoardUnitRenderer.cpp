#include "hexgame/Units/BoardUnitRenderer.h"

#include "TDFramework/Core/Define.h"
#include "TDFramework/Units/Unit.h"
#include "engine/graphics/Rig.h"

namespace Tarnholm {

DESCRIBE(BoardUnitRenderer) {
  BASE(BattleSkeletonRenderer);
  FIELDS(_pace);
}
DESCRIBE(EnemySkeletonRenderer) {
  BASE(BoardUnitRenderer);
}

void BoardUnitRenderer::UpdateDt(float dt) {
  BattleSkeletonRenderer::UpdateDt(dt);
  if (!_skeletonAnim || !_unit || _state == State::Freeze) return;
  bool walks = _state == State::Walk && _pace > 0;
  _skeletonAnim->Player().Speed = walks ? _unit->GetSpeed() * TD::Define::GlobalSpeedScale / _pace : 1;
}

}  // namespace Tarnholm
