/*
 * Plays a death as a short scale animation and a separate puff, and undoes it for the next life.
 * Die hides some objects at once and pops the body; Reset shows them again and restores the scale
 * taken in OnWake.
 */
#include "TDFramework/Looks/PopDie.h"

#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Core/VisualEffectObject.h"
#include "engine/tween/Tween.h"

namespace TD {

using engine::Ease;

DESCRIBE(PopDie) {
  BASE(UnitDie);
  FIELDS(_body, _hidden, _puff);
}

void PopDie::OnWake() {
  if (_body) _scale = _body->LocalScale();
}

void PopDie::Die(Weapon* weaponBy, Projectile* projectileBy, Explosion* explosionBy) {
  for (engine::SceneObject* object : _hidden) {
    if (object) object->SetActive(false);
  }
  if (_body) {
    engine::Tweens::Kill(_body);
    engine::Sequence pop;
    // Wide and flat for 0.07 seconds, then down to nothing in 0.16: gone after 0.23.
    pop.Append(ScaleTo(_body, {_scale.x * 1.3f, _scale.y * 0.75f, 1}, 0.07f).SetEase(Ease::OutQuad));
    pop.Append(ScaleTo(_body, 0.0f, 0.16f).SetEase(Ease::InBack));
    // Ties the sequence to the body, so that killing the body's tweens ends it too.
    pop.SetTarget(_body.Get());
  }
  TDObjectManager* battle = TDObjectManager::Instance();
  VisualEffectObject* puff = battle && !_puff.empty() ? battle->CreateVisualEffect(_puff) : nullptr;
  if (!puff) return;
  puff->Owner()->SetPosition(Owner()->Position());
  puff->Play();
}

void PopDie::Reset() {
  UnitDie::Reset();
  for (engine::SceneObject* object : _hidden) {
    if (object) object->SetActive(true);
  }
  if (!_body) return;
  // A pop still running would shrink the restored body again.
  engine::Tweens::Kill(_body);
  _body->SetLocalScale(_scale);
}

}  // namespace TD
