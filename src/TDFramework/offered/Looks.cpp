/*
 * Shows unit states, ranges and hits through rigs and sprites. The unit renderers remember what
 * they show, so a state asked for again and again doesn't restart its clip or picture; an attack
 * on a rig is the exception, and leads back to idle once its clip completes. The hit effects share
 * one switch, Show(lit), that turns a tint, a flash or extra sprites on and off.
 */
#include "TDFramework/offered/Looks.h"

#include <cmath>

#include "TDFramework/Radars/Radar.h"
#include "TDFramework/Units/Unit.h"
#include "TDFramework/Weapons/Weapon.h"
#include "engine/graphics/Rig.h"
#include "engine/graphics/SpriteRenderer.h"

namespace TD {

DESCRIBE(UnitSkeletonRenderer) {
  BASE(UnitRenderer);
  FIELDS(_skeAnim, _appearName, _idleName, _walkName, _attackName, _takeDamageName, _dieName);
}
DESCRIBE(UnitSpriteRenderer) {
  BASE(UnitRenderer);
  FIELDS(_spriteRenderer, _sprAppear, _sprIdle, _sprWalk, _sprAttack, _sprDie, _sprTakeDamage);
}
DESCRIBE(WeaponSpriteRenderer) {
  BASE(WeaponRenderer);
  FIELDS(_spriteRenderer);
}
DESCRIBE(HealingCarRadarRenderer) {
  BASE(RadarRenderer);
  FIELDS(_healingCircleScan, _radar);
}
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
DESCRIBE(VisualEffectSkeletonObject) {
  BASE(VisualEffectObject);
  FIELDS(_skeletonAnimation, _animationName);
}
DESCRIBE(IsoSorting) {
  BASE(HeightSorting);
  FIELDS(_renderer);
}

void UnitSkeletonRenderer::OnWake() {
  if (_skeAnim) _skeAnim->Player().OnComplete.Add(this, &UnitSkeletonRenderer::OnClipComplete);
}

void UnitSkeletonRenderer::Show(const std::string& clip, bool loop) {
  // The clip is remembered only if Play reports success, so one that couldn't start is tried again
  // on the next call.
  if (_currentAnim != clip && _skeAnim && _skeAnim->Play(clip, loop)) _currentAnim = clip;
}

void UnitSkeletonRenderer::Attack(const std::string& animName) {
  // Leaves out the comparison that Show makes, so a second attack during the first plays the clip
  // anew.
  if (_skeAnim && _skeAnim->Play(_attackName, false)) _currentAnim = _attackName;
}

void UnitSkeletonRenderer::OnClipComplete() {
  // Looping clips and other single ones, such as the die clip, also end up here and must not be
  // replaced by idle.
  if (_currentAnim == _attackName) Idle();
}

void UnitSkeletonRenderer::PlayAnim(const std::string& animName) {
  if (_currentAnim == animName) return;
  _currentAnim = animName;
  if (_skeAnim) _skeAnim->Play(animName, true);
}

void UnitSkeletonRenderer::SetTimeScale(float timeScale) {
  if (_skeAnim) _skeAnim->Player().Speed = timeScale;
}

void UnitSpriteRenderer::Show(State state, const engine::Sprite* sprite) {
  // Without a sprite _state stays as it was, so it goes on naming the picture that is really
  // shown.
  if (_state == state || !sprite) return;
  _state = state;
  if (_spriteRenderer) _spriteRenderer->SetSprite(sprite);
}

void HealingCarRadarRenderer::SetRange(float radius) {
  // The radius itself becomes the scale, so the picture fits the range if its own radius is 1 at
  // scale 1.
  if (_healingCircleScan) _healingCircleScan->Owner()->SetLocalScale(radius);
}

void ColorOnHitSkeleton::Show(bool lit) {
  for (engine::RigRenderer* skeleton : _skeletons) {
    // Unlit means plain white, not a remembered colour, so a tint set elsewhere doesn't outlast a
    // hit.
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

void FlashOnHitEnableSpr::GetLstSpriteRenderer() {
  // Cleared first, so that calling this again doesn't list a sprite twice.
  _spriteRenderers.clear();
  for (engine::SpriteRenderer* sprite : Owner()->GetComponentsInChildren<engine::SpriteRenderer>()) {
    // The text may stand anywhere in the name, but its case counts: "Body_Flash_2" is taken,
    // "Body_flash" is not.
    if (sprite->Name().find("_Flash") != std::string::npos) _spriteRenderers.emplace_back(sprite);
  }
}

void VisualEffectSkeletonObject::Play() {
  VisualEffectObject::Play();
  if (_skeletonAnimation) _skeletonAnimation->Play(_animationName, false);
}

void IsoSorting::SetOrder(int order) {
  // Looked up only while none is set, then kept for later calls.
  if (!_renderer) _renderer = GetComponent<engine::Renderer>();
  if (_renderer) _renderer->SetSortingOrder(order);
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

// Takes sprites whatever their names, unlike FlashOnHitEnableSpr, because Show flashes the listed
// sprites themselves instead of switching them on.
void FlashOnHit::GetLstSpriteRenderer() {
  _spriteRenderers.clear();
  for (engine::SpriteRenderer* sprite : Owner()->GetComponentsInChildren<engine::SpriteRenderer>()) {
    _spriteRenderers.emplace_back(sprite);
  }
}

}  // namespace Corvel
