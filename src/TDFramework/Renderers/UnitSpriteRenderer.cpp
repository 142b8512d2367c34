/*
 * Swaps the unit's picture when its state changes.
 */
#include "TDFramework/Renderers/UnitSpriteRenderer.h"

#include "TDFramework/Units/Unit.h"
#include "engine/graphics/SpriteRenderer.h"

namespace TD {

DESCRIBE(UnitSpriteRenderer) {
  BASE(UnitRenderer);
  FIELDS(_spriteRenderer, _sprAppear, _sprIdle, _sprWalk, _sprAttack, _sprDie, _sprTakeDamage);
}

void UnitSpriteRenderer::Show(State state, const engine::Sprite* sprite) {
  // A state without a sprite leaves _state untouched, so asking again for the state on show does
  // nothing.
  if (_state == state || !sprite) return;
  _state = state;
  if (_spriteRenderer) _spriteRenderer->SetSprite(sprite);
}

}  // namespace TD
