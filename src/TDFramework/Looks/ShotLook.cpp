#include "TDFramework/Looks/ShotLook.h"

#include "TDFramework/Projectiles/Projectile.h"
#include "engine/graphics/Particles.h"
#include "engine/time/Time.h"

namespace TD {

DESCRIBE(ShotLook) {
  FIELDS(_projectile, _body, _sparks, _spin);
}

// Until the shot is set up it lies where its pool has left it.
void ShotLook::OnEnable() {
  Show(false);
}

void ShotLook::OnUpdate() {
  bool flying = _projectile && _projectile->IsRunning();
  if (flying != _isFlying) Show(flying);
  if (!_body || _spin == 0) return;
  engine::SceneObject* body = _body->Owner();
  body->SetLocalRotation(body->LocalRotation() - _spin * engine::Time::Delta());
}

void ShotLook::Show(bool flying) {
  _isFlying = flying;
  if (_body) _body->SetEnabled(flying);
  if (!_sparks) return;
  if (flying) {
    _sparks->Play();
  } else {
    _sparks->Stop();
  }
}

}  // namespace TD
