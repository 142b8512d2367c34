/*
 * Gives several hit effects their lit and unlit looks. Show(true) tints a renderer, raises its
 * flash amount or switches overlay sprites on, and Show(false) puts the resting look back. Empty
 * references in the lists are skipped.
 */
#include "TDFramework/offered/HitTints.h"

#include "engine/graphics/Rig.h"
#include "engine/graphics/SpriteRenderer.h"

namespace TD {

DESCRIBE(ColorOnHitSkeleton) {
  BASE(TimedEffectOnHit);
  FIELDS(_skeletons, _color);
}
DESCRIBE(ColorOnHitSpr) {
  BASE(TimedEffectOnHit);
  FIELDS(_sprs, _color);
}
DESCRIBE(FlashOnHitSkeleton) {
  BASE(TimedEffectOnHit);
  FIELDS(_meshRenderer);
}
DESCRIBE(FlashOnHitEnableSpr) {
  BASE(TimedEffectOnHit);
  FIELDS(_spriteRenderers);
}

void ColorOnHitSkeleton::Show(bool lit) {
  for (engine::RigRenderer* skeleton : _skeletons) {
    // The resting colour is plain white, not the colour found before the hit, so another tint on
    // the same rig is lost.
    if (skeleton) skeleton->SetColor(lit ? _color : engine::Color::White);
  }
}

void ColorOnHitSpr::Show(bool lit) {
  for (engine::SpriteRenderer* sprite : _sprs) {
    if (sprite) sprite->SetColor(lit ? _color : engine::Color::White);
  }
}

void FlashOnHitSkeleton::Show(bool lit) {
  if (_meshRenderer) _meshRenderer->SetFlash(lit ? 1 : 0);
}

void FlashOnHitEnableSpr::Show(bool lit) {
  for (engine::SpriteRenderer* sprite : _spriteRenderers) {
    if (sprite) sprite->SetEnabled(lit);
  }
}

// Clears the list first, so a repeated call adds no duplicates. The match is case-sensitive and
// may sit anywhere in the name: "Body_Flash2" is taken, "Body_flash" is not.
void FlashOnHitEnableSpr::GetLstSpriteRenderer() {
  _spriteRenderers.clear();
  for (engine::SpriteRenderer* sprite : Owner()->GetComponentsInChildren<engine::SpriteRenderer>()) {
    if (sprite->Name().find("_Flash") != std::string::npos) _spriteRenderers.emplace_back(sprite);
  }
}

}  // namespace TD

namespace Corvel {

DESCRIBE(FlashOnHit) {
  BASE(TimedEffectOnHit);
  FIELDS(_spriteRenderers);
}

void FlashOnHit::Show(bool lit) {
  for (engine::SpriteRenderer* sprite : _spriteRenderers) {
    if (sprite) sprite->SetFlash(lit ? 1 : 0);
  }
}

void FlashOnHit::GetLstSpriteRenderer() {
  _spriteRenderers.clear();
  for (engine::SpriteRenderer* sprite : Owner()->GetComponentsInChildren<engine::SpriteRenderer>()) {
    _spriteRenderers.emplace_back(sprite);
  }
}

}  // namespace Corvel
