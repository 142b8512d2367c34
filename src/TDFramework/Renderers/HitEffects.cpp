#include "TDFramework/Renderers/HitEffects.h"

#include "engine/graphics/Rig.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/time/Time.h"
#include "engine/tween/Tween.h"

namespace TD {

DESCRIBE(EffectOnHit) {}
DESCRIBE(TimedEffectOnHit) {
  BASE(EffectOnHit);
  FIELDS(_duration);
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

void TimedEffectOnHit::PlayEffect(Weapon* weaponBy, Projectile* projectileBy, Explosion* explosionBy) {
  _timer = _duration;
  Show(true);
}

void TimedEffectOnHit::UpdateDt(float dt) {
  if (_timer <= 0) return;
  _timer -= dt;
  if (_timer <= 0) Reset();
}

void ColorOnHitSkeleton::Show(bool lit) {
  for (engine::RigRenderer* skeleton : _skeletons) {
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

namespace TD {

DESCRIBE(HitBounce) {
  BASE(TimedEffectOnHit);
  FIELDS(_body, _squash, _flash, _rest);
}

void HitBounce::OnWake() {
  if (_body) _scale = _body->Owner()->LocalScale();
}

void HitBounce::PlayEffect(Weapon* weaponBy, Projectile* projectileBy, Explosion* explosionBy) {
  if (!_body || engine::Time::Now() < _next) return;
  _next = engine::Time::Now() + _rest;
  TimedEffectOnHit::PlayEffect(weaponBy, projectileBy, explosionBy);
  engine::SceneObject* body = _body->Owner();
  engine::Tweens::Kill(body);
  ScaleTo(body, _scale, 0.35f)
      .SetFrom({_scale.x * (1 + _squash), _scale.y * (1 - _squash), _scale.z})
      .SetEase(engine::Ease::OutElastic);
}

void HitBounce::Show(bool lit) {
  if (_body) _body->SetFlash(lit ? _flash : 0);
}

void HitBounce::OnDisable() {
  Reset();
  _next = 0;
  if (!_body) return;
  engine::Tweens::Kill(_body->Owner());
  _body->Owner()->SetLocalScale(_scale);
}

}  // namespace TD
