/*
 * Squashes a body on a hit and lets it spring back, while the timed base effect switches the flash
 * through Show.
 */
#include "TDFramework/Looks/HitBounce.h"

#include "engine/graphics/RigRenderer.h"
#include "engine/tween/Tween.h"

namespace TD {

DESCRIBE(HitBounce) {
  BASE(TimedEffectOnHit);
  FIELDS(_body, _squash, _flash);
}

void HitBounce::OnWake() {
  if (_body) _scale = _body->Owner()->LocalScale();
}

void HitBounce::PlayEffect(Weapon* weaponBy, Projectile* projectileBy, Explosion* explosionBy) {
  TimedEffectOnHit::PlayEffect(weaponBy, projectileBy, explosionBy);
  if (!_body) return;
  engine::SceneObject* body = _body->Owner();
  // Ends the bounce of an earlier hit, which would otherwise go on changing the same scale.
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
  if (!_body) return;
  engine::Tweens::Kill(_body->Owner());
  _body->Owner()->SetLocalScale(_scale);
}

}  // namespace TD
