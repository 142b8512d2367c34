/*
 * Makes the look of a shot follow its projectile, which is asked every frame whether it is
 * running. One component switches body and sparks when that changes; the other redraws a jagged
 * line to the living target, after the normal updates.
 */
#include "TDFramework/Renderers/ShotLook.h"

#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Projectiles/Projectile.h"
#include "TDFramework/Units/Unit.h"
#include "engine/base/Random.h"
#include "engine/graphics/LineRenderer.h"
#include "engine/graphics/Particles.h"

namespace TD {

using engine::Vector2;

DESCRIBE(ShotLook) {
  FIELDS(_projectile, _body, _sparks, _spin);
}
DESCRIBE(BoltLook) {
  FIELDS(_projectile, _lines, _end, _jitter, _period);
}

// Until the shot is set up it lies where its pool has left it.
void ShotLook::OnEnable() {
  Show(false);
}

void ShotLook::OnUpdate() {
  bool flying = _projectile && _projectile->IsRunning();
  // Only on a change, or the sparks would be told to play or stop every frame.
  if (flying != _isFlying) Show(flying);
  if (!_body || _spin == 0) return;
  engine::SceneObject* body = _body->Owner();
  body->SetLocalRotation(body->LocalRotation() - _spin * TDObjectManager::Delta());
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

void BoltLook::OnLateUpdate() {
  static engine::RandomGenerator random(1);  // its own, so that looks change nothing in the fight
  // Without a running shot there is no target, which hides the bolt.
  Unit* target = _projectile && _projectile->IsRunning() ? _projectile->Param().Target.Get() : nullptr;
  bool isOn = target && target->IsAlive();
  for (engine::LineRenderer* line : _lines) line->SetEnabled(isOn);
  if (_end) _end->SetActive(isOn);
  if (!isOn) return;

  _timer -= TDObjectManager::Delta();
  // The shape lasts for one period, while its ends follow shot and target every frame. The empty
  // check makes sure that there are offsets before the first drawing.
  if (_timer <= 0 || _offsets.empty()) {
    _timer = _period;
    _offsets.resize(9);
    for (float& offset : _offsets) offset = random.Range(-_jitter, _jitter);
    // The ends don't stray, so the bolt meets both the shot and the target.
    _offsets.front() = _offsets.back() = 0;
  }
  Vector2 from = Owner()->Position().XY(), to = target->GetPosition();
  // A unit vector at right angles to the way: (4, 0) gives (0, 1). Point 4 of 0 to 8 then lies 2
  // along the way, moved up or down by its offset. The 8 below is the number of offsets less one.
  Vector2 way = to - from, across = Vector2{-way.y, way.x}.Normalized();
  std::vector<Vector2> points;
  for (size_t i = 0; i < _offsets.size(); ++i) {
    points.push_back(from + way * (static_cast<float>(i) / 8) + across * _offsets[i]);
  }
  for (engine::LineRenderer* line : _lines) line->SetPoints(points);
  if (_end) _end->SetPosition(to);
}

}  // namespace TD
