/*
 * Loops the win animation while the character jumps in place, and kills the tweens on its object
 * when it is disabled.
 */
#include "game/Runtime/Battle/Looks/VelmoraCharacterSkeletonRenderer.h"

#include "TDFramework/Units/Unit.h"
#include "engine/graphics/RigRenderer.h"
#include "engine/tween/Tween.h"

namespace Quillora {

DESCRIBE(VelmoraCharacterSkeletonRenderer) {
  BASE(TD::BattleSkeletonRenderer);
  FIELDS(_winName);
}

void VelmoraCharacterSkeletonRenderer::PlayVictory() {
  if (!_skeletonAnim || _winName.empty()) return;
  _state = State::Victory;
  _skeletonAnim->Play(_winName, true);
  // Before the jump, which takes the present local position as its landing place.
  engine::Tweens::Kill(Owner(), true);
  LocalJumpTo(Owner(), Owner()->LocalPosition(), 0.5f, 2, 0.8f);
}

void VelmoraCharacterSkeletonRenderer::OnDisable() {
  engine::Tweens::Kill(Owner(), true);
  BattleSkeletonRenderer::OnDisable();
}

}  // namespace Quillora
