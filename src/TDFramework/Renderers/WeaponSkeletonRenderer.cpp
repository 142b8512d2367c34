/*
 * Chooses the clips of a weapon drawn by a rig and locks it while an attack or reload clip runs.
 */
#include "TDFramework/Renderers/WeaponSkeletonRenderer.h"

#include "TDFramework/Weapons/Weapon.h"
#include "engine/graphics/RigRenderer.h"
#include "engine/graphics/SpriteRenderer.h"

namespace TD {

DESCRIBE(WeaponSkeletonRenderer) {
  BASE(WeaponRenderer);
  FIELDS(_skeletonAnim, _idleName, _attackName, _reloadName);
}
DESCRIBE(WeaponSpriteRenderer) {
  BASE(WeaponRenderer);
  FIELDS(_spriteRenderer);
}

void WeaponSkeletonRenderer::Idle() {
  if (_state == State::Idle || _lockTimer > 0) return;
  _state = State::Idle;
  if (_skeletonAnim) _skeletonAnim->Play(_idleName, true);
}

void WeaponSkeletonRenderer::Attack(const std::string& atkName) {
  // Idle() never sets the lock, so a lock outside the Attack state belongs to a reload, which an
  // attack must not cut off.
  if (_lockTimer > 0 && _state != State::Attack) return;
  _state = State::Attack;
  PlayLocked(atkName.empty() ? _attackName : atkName);
}

void WeaponSkeletonRenderer::Reload() {
  // A second reload needs another state in between, even when the first clip has ended.
  if (_state == State::Reload || _lockTimer > 0) return;
  _state = State::Reload;
  PlayLocked(_reloadName);
}

void WeaponSkeletonRenderer::PlayLocked(const std::string& clip) {
  if (_skeletonAnim && _skeletonAnim->Play(clip, false))
    _lockTimer = _skeletonAnim->Player().Current()->Duration;
}

}  // namespace TD
