/*
 * Drives how units look: facing, rig clips, death and drawing order. Callers ask the skeleton
 * renderer for states as often as they like; it starts a loop only if the state differs and no
 * attack holds the lock. UpdateDt runs that lock down and must be called for an attack to give
 * way. The death effect changes the body's scale, so Reset is needed before the character can be
 * shown again.
 */
#include "TDFramework/Renderers/UnitRenderer.h"

#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Core/VisualEffects.h"
#include "TDFramework/Units/Unit.h"
#include "engine/graphics/Renderer.h"
#include "engine/tween/Tween.h"

namespace TD {

using engine::Ease;

DESCRIBE(TDRenderer) {}
DESCRIBE(UnitRenderer) {
  BASE(TDRenderer);
  FIELDS(_unit);
}
DESCRIBE(BattleSkeletonRenderer) {
  BASE(UnitRenderer);
  FIELDS(_sortingGroup, _skeletonAnim, _idleName, _walkName, _attackName);
}
DESCRIBE(StartThenIdle) {}
DESCRIBE(PopDie) {
  BASE(UnitDie);
  FIELDS(_body, _hidden, _puff);
}
DESCRIBE(HeightSorting) {}
DESCRIBE(IsoSortingGroup) {
  BASE(HeightSorting);
  FIELDS(_sortingGroup);
}

void UnitRenderer::SetUnit(TD::Unit* unit) {
  _unit = unit;
}

void UnitRenderer::Rotate(int dir) {
  // The other overloads end up here. The number itself becomes the x scale, so -1 mirrors the
  // unit, while 2 would also widen it.
  Owner()->SetLocalScale({static_cast<float>(dir), 1, 1});
  _direction = dir > 0 ? TD::Direction::Right : TD::Direction::Left;
}
void UnitRenderer::Rotate(TD::Direction direction) {
  Rotate(direction == TD::Direction::Right ? 1 : -1);
}
void UnitRenderer::Rotate(engine::Vector2 direction) {
  if (direction.x != 0) Rotate(direction.x > 0 ? 1 : -1);
}

void BattleSkeletonRenderer::OnDisable() {
  // Forgets the state, or the first Idle after being enabled again might be taken for one already
  // showing and be ignored.
  _lockedTimer = 0;
  _state = State::None;
  StopStun();
}

void BattleSkeletonRenderer::SetSortingOrder(int order) {
  if (_sortingGroup) _sortingGroup->SetSortingOrder(order);
}

void BattleSkeletonRenderer::Loop(State state, const std::string& clip) {
  if (!_skeletonAnim || _state == state || _lockedTimer > 0) return;
  _state = state;
  _skeletonAnim->Play(clip, true);
}

void BattleSkeletonRenderer::Attack(const std::string& animName) {
  // An attack isn't held back by the lock, so a new one restarts the clip. If the clip can't be
  // played, state and lock stay as they are.
  if (!_skeletonAnim || !_skeletonAnim->Play(animName.empty() ? _attackName : animName, false)) return;
  _state = State::Attack;
  // The lock lasts as long as the clip: 0.5 seconds at steps of 0.2 ends in the third update.
  _lockedTimer = _skeletonAnim->Player().Current()->Duration;
}

void BattleSkeletonRenderer::UpdateDt(float dt) {
  if (_lockedTimer > 0) _lockedTimer -= dt;
  // Loop refuses this until the lock has run out, so it may be called every frame.
  if (_state == State::Attack) Idle();  // should nobody ask for anything else
}

// The next idle or walk starts its clip again, since the state stays.
void BattleSkeletonRenderer::Stun(const std::string& animName) {
  if (!_skeletonAnim || _state == State::Freeze) return;
  _state = State::Freeze;
  // Stops the rig where it is. The lock stays, so after a stun an unfinished attack can still hold
  // off idle and walk.
  _skeletonAnim->Player().Speed = 0;
}

void BattleSkeletonRenderer::StopStun() {
  if (_skeletonAnim) _skeletonAnim->Player().Speed = 1;
}

void StartThenIdle::OnWake() {
  if (auto* rig = GetComponent<engine::RigRenderer>()) {
    // Without a rig nothing is subscribed, so PlayIdle can count on finding one.
    rig->Player().OnComplete.Add(this, &StartThenIdle::PlayIdle);
  }
}

void StartThenIdle::PlayIdle() {
  GetComponent<engine::RigRenderer>()->Play("idle", true);
}

void PopDie::OnWake() {
  // The scale at waking is the one Reset restores, so the body must have its normal size by then.
  if (_body) _scale = _body->LocalScale();
}

void PopDie::Die(Weapon* weaponBy, Projectile* projectileBy, Explosion* explosionBy) {
  for (engine::SceneObject* object : _hidden) {
    if (object) object->SetActive(false);
  }
  if (_body) {
    // Ends whatever still animates the body, which would disturb the pop.
    engine::Tweens::Kill(_body);
    engine::Sequence pop;
    // From scale 1 it becomes 1.3 wide and 0.75 high in 0.07 seconds, then shrinks to nothing in
    // 0.16.
    pop.Append(ScaleTo(_body, {_scale.x * 1.3f, _scale.y * 0.75f, 1}, 0.07f).SetEase(Ease::OutQuad));
    pop.Append(ScaleTo(_body, 0.0f, 0.16f).SetEase(Ease::InBack));
    // Ties the sequence to the body, so that killing the body's tweens reaches it too.
    pop.SetTarget(_body.Get());
  }

  TDObjectManager* battle = TDObjectManager::Instance();
  // The puff is optional: without a battle, a name or a created effect, the death ends with the
  // pop.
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
  // Has to come before the scale is set, or a pop still running would shrink the body again.
  engine::Tweens::Kill(_body);
  _body->SetLocalScale(_scale);
}

void HeightSorting::OnWake() {
  _y = Owner()->Position().y;
  // Lower objects get higher orders: y 0.5 gives -50, y -0.5 gives 50.
  SetOrder(-engine::ToInt32(_y * 100));
}

void HeightSorting::OnUpdate() {
  if (Owner()->Position().y != _y) HeightSorting::OnWake();
}

void IsoSortingGroup::SetOrder(int order) {
  if (!_sortingGroup) _sortingGroup = GetComponent<engine::SortingGroup>();
  if (_sortingGroup) _sortingGroup->SetSortingOrder(order);
}

}  // namespace TD
