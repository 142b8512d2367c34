/*
 * Chooses the clip a fighter's rig plays from a small state. Idle and walk go through Loop, which
 * gives way to a running attack; an attack locks the rig for the length of its clip, and UpdateDt
 * then leads back to idle. A stun only sets the playing speed to 0.
 */
#include "TDFramework/Looks/BattleSkeletonRenderer.h"

#include "TDFramework/Units/Unit.h"
#include "engine/graphics/RigRenderer.h"
#include "engine/graphics/SortingGroup.h"

namespace TD {

DESCRIBE(BattleSkeletonRenderer) {
  BASE(UnitRenderer);
  FIELDS(_sortingGroup, _skeletonAnim, _idleName, _walkName, _attackName);
}

void BattleSkeletonRenderer::OnDisable() {
  _lockedTimer = 0;
  // With no state left, the next loop starts its clip even if it is the one shown before.
  _state = State::None;
  StopStun();
}

void BattleSkeletonRenderer::SetSortingOrder(int order) {
  if (_sortingGroup) _sortingGroup->SetSortingOrder(order);
}

void BattleSkeletonRenderer::Loop(State state, const std::string& clip) {
  // Asking for the same state each frame must not start its clip over.
  if (!_skeletonAnim || _state == state || _lockedTimer > 0) return;
  _state = state;
  _skeletonAnim->Play(clip, true);
}

void BattleSkeletonRenderer::Attack(const std::string& animName) {
  if (!_skeletonAnim || !_skeletonAnim->Play(animName.empty() ? _attackName : animName, false)) return;
  _state = State::Attack;
  _lockedTimer = _skeletonAnim->Player().Current()->Duration;
}

void BattleSkeletonRenderer::UpdateDt(float dt) {
  if (_lockedTimer > 0) _lockedTimer -= dt;
  // Loop refuses this until the lock has run out, so the attack isn't cut short.
  if (_state == State::Attack) Idle();  // should nobody ask for anything else
}

// The next idle or walk starts its clip again, since the state stays.
void BattleSkeletonRenderer::Stun(const std::string& animName) {
  if (!_skeletonAnim || _state == State::Freeze) return;
  _state = State::Freeze;
  _skeletonAnim->Player().Speed = 0;
}

void BattleSkeletonRenderer::StopStun() {
  if (_skeletonAnim) _skeletonAnim->Player().Speed = 1;
}

}  // namespace TD
