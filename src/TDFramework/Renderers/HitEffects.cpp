/*
 * Times the reaction to a hit: PlayEffect shows it and starts a timer, and UpdateDt has to be
 * called regularly to end it. The bounce adds a squash that runs as a tween, apart from that
 * timer.
 */
#include "TDFramework/Renderers/HitEffects.h"

#include "engine/graphics/Rig.h"
#include "engine/time/Time.h"
#include "engine/tween/Tween.h"

namespace TD {

DESCRIBE(EffectOnHit) {}
DESCRIBE(TimedEffectOnHit) {
  BASE(EffectOnHit);
  FIELDS(_duration);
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

DESCRIBE(HitBounce) {
  BASE(TimedEffectOnHit);
  FIELDS(_body, _squash, _flash, _rest);
}

void HitBounce::OnWake() {
  // The scale to which each bounce and OnDisable return.
  if (_body) _scale = _body->Owner()->LocalScale();
}

void HitBounce::PlayEffect(Weapon* weaponBy, Projectile* projectileBy, Explosion* explosionBy) {
  // With a rest of 0.3, after a hit at 10.0 one at 10.2 is ignored and one at 10.4 shows.
  if (!_body || engine::Time::Now() < _next) return;
  _next = engine::Time::Now() + _rest;
  TimedEffectOnHit::PlayEffect(weaponBy, projectileBy, explosionBy);
  engine::SceneObject* body = _body->Owner();
  // Ends an earlier bounce, which would pull at the same scale. From scale 1, a squash of 0.2
  // starts at 1.2 wide and 0.8 high.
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
