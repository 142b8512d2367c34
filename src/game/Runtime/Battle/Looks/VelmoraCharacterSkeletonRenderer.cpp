#include "game/Runtime/Battle/Looks/VelmoraCharacterSkeletonRenderer.h"

#include "TDFramework/Units/Unit.h"
#include "engine/graphics/RigRenderer.h"

namespace Quillora {

DESCRIBE(VelmoraCharacterSkeletonRenderer) {
  BASE(TD::BattleSkeletonRenderer);
  FIELDS(_winName);
}

void VelmoraCharacterSkeletonRenderer::PlayVictory() {
  if (!_skeletonAnim || _winName.empty()) return;
  _state = State::Victory;
  _skeletonAnim->Play(_winName, true);
}

}  // namespace Quillora
