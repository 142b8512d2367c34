/*
 * Aims a weapon's body at its target on each UpdateDt(), and plays the clips of a weapon drawn by
 * a rig. UpdateDt() also counts down _lockTimer, which PlayLocked() sets to a clip's length and
 * which Idle(), Attack() and Reload() check before they change _state. Without steady UpdateDt()
 * calls a locked weapon would stay locked.
 */
#include "TDFramework/Renderers/WeaponRenderer.h"

#include <cmath>

#include "TDFramework/Core/CombatMath.h"
#include "TDFramework/Radars/Radar.h"
#include "TDFramework/Units/Unit.h"
#include "TDFramework/Weapons/Weapon.h"
#include "engine/graphics/Rig.h"

namespace TD {

using engine::Vector2;
using engine::Vector3;

DESCRIBE(WeaponRenderer) {
  FIELDS(_weapon, _rotateToTarget, _isFlip, _transBody, _ellipseMoveWhenRotate, _ellipseRadius,
         _ellipseCenterOffset, _ellipseCenter);
}
DESCRIBE(WeaponSkeletonRenderer) {
  BASE(WeaponRenderer);
  FIELDS(_skeletonAnim, _idleName, _attackName, _reloadName);
}
// front() needs a filled list, so this relies on CanAttack() being true only while the radar holds
// a target.
Unit* WeaponRenderer::GetTarget() const {
  return _weapon && _weapon->CanAttack() ? _weapon->Radar()->LstTarget().front().Get() : nullptr;
}

void WeaponRenderer::UpdateDt(float dt) {
  // The rest position is read once, before AimAt() first moves the body; read later, it would
  // include the ellipse offset and the body would drift.
  if (!_ellipseInit && _transBody) {
    _defaultLocalPos = _transBody->LocalPosition();
    _ellipseInit = true;
  }
  if (_lockTimer > 0) _lockTimer -= dt;
  Unit* target = _transBody ? GetTarget() : nullptr;
  if (target) AimAt(target->GetPosition());
}

void WeaponRenderer::AimAt(Vector2 target) {
  engine::SceneObject* parent = _transBody->Parent();
  Vector3 localCenter = _defaultLocalPos + _ellipseCenterOffset;
  Vector3 center = _ellipseCenter ? _ellipseCenter->ToWorld(_ellipseCenterOffset)
                   : parent       ? parent->ToWorld(localCenter)
                                  : localCenter;
  Vector2 way = target - center.XY();

  float scaleX = _transBody->WorldScale().x;
  if (scaleX == 0) scaleX = 1;
  if (_isFlip) {
    scaleX = way.x > 0 ? 1.0f : -1.0f;
    // A mirrored parent flips the body once more, so the local sign is reversed to cancel it: with
    // a parent scale of -1 and a target to the right, local x becomes -1 and the body faces right
    // in the world.
    float mirrored = parent && parent->WorldScale().x < 0 ? -1.0f : 1.0f;
    Vector3 scale = _transBody->LocalScale();
    _transBody->SetLocalScale({scaleX * mirrored * std::abs(scale.x), scale.y, scale.z});
  }
  if (!_rotateToTarget) return;
  _transBody->SetRotation(Utils::RotateToDirection(way.Normalized(), scaleX));
  if (!_ellipseMoveWhenRotate) return;

  const engine::SceneObject* space = _ellipseCenter ? _ellipseCenter.Get() : parent;
  // The angle is measured in the space of the centre or parent. Under a mirrored parent a target
  // to the right has a negative local x, so the local offset still leads towards it.
  Vector2 localWay = space ? space->LocalToWorld().Inverse().Turn(way) : way;
  float angle = std::atan2(localWay.y, localWay.x);
  // With radii 0.15 and 0.25, a target straight above gives 90 degrees and an offset of (0, 0.25);
  // one to the right gives (0.15, 0).
  Vector3 offset(std::cos(angle) * _ellipseRadius.x, std::sin(angle) * _ellipseRadius.y);
  if (_ellipseCenter) {
    _transBody->SetPosition(center + offset);
  } else {
    _transBody->SetLocalPosition(localCenter + offset);
  }
}

void WeaponSkeletonRenderer::Idle() {
  if (_state == State::Idle || _lockTimer > 0) return;
  _state = State::Idle;
  if (_skeletonAnim) _skeletonAnim->Play(_idleName, true);
}

void WeaponSkeletonRenderer::Attack(const std::string& atkName) {
  if (_lockTimer > 0 && _state != State::Attack) return;
  _state = State::Attack;
  PlayLocked(atkName.empty() ? _attackName : atkName);
}

void WeaponSkeletonRenderer::Reload() {
  if (_state == State::Reload || _lockTimer > 0) return;
  _state = State::Reload;
  PlayLocked(_reloadName);
}

void WeaponSkeletonRenderer::PlayLocked(const std::string& clip) {
  // The lock is set only if the clip really starts. After a clip of 0.5 seconds, Idle() is refused
  // until UpdateDt() has counted those 0.5 seconds off.
  if (_skeletonAnim && _skeletonAnim->Play(clip, false))
    _lockTimer = _skeletonAnim->Player().Current()->Duration;
}

}  // namespace TD
