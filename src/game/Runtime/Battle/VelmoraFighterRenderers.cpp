/*
 * Moves fighters with tweens on top of their skeleton animations: victory hops, jumps to strike,
 * and small hops while waiting. The tweens are looked up by the scene object they move. A strike
 * jump or victory hop therefore first ends what still runs on that object, and so does disabling
 * the renderer.
 */
#include "game/Runtime/Battle/VelmoraFighterRenderers.h"

#include <cmath>

#include "TDFramework/Radars/Radar.h"
#include "TDFramework/Units/Unit.h"
#include "TDFramework/Weapons/Weapon.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/tween/Tween.h"

namespace Quillora {

using engine::Ease;
using engine::SceneObject;
using engine::Vector3;

DESCRIBE(VelmoraCharacterSkeletonRenderer) {
  BASE(TD::BattleSkeletonRenderer);
  FIELDS(_winName);
}
DESCRIBE(VelmoraEnemySkeletonRenderer) {
  BASE(TD::BattleSkeletonRenderer);
  FIELDS(_strikeDistance, _jumpSeconds, _returnSeconds, _jumpsToo);
}
DESCRIBE(VelmoraWeaponRenderer) {
  BASE(TD::WeaponSkeletonRenderer);
}

void VelmoraCharacterSkeletonRenderer::PlayVictory() {
  if (!_skeletonAnim || _winName.empty()) return;
  _state = State::Victory;
  _skeletonAnim->Play(_winName, true);
  engine::Tweens::Kill(Owner(), true);
  LocalJumpTo(Owner(), Owner()->LocalPosition(), 0.5f, 2, 0.8f);
}

void VelmoraCharacterSkeletonRenderer::OnDisable() {
  engine::Tweens::Kill(Owner(), true);
  BattleSkeletonRenderer::OnDisable();
}

// Looks only at weapon 0 and its radar's first target. CanAttack is asked before the list is read,
// for front() needs at least one entry.
const TD::Unit* VelmoraEnemySkeletonRenderer::Victim() const {
  const TD::Weapon* weapon = _unit ? _unit->GetWeapon(0) : nullptr;
  return weapon && weapon->CanAttack() ? weapon->Radar()->LstTarget().front().Get() : nullptr;
}

void VelmoraEnemySkeletonRenderer::Attack(const std::string& animName) {
  BattleSkeletonRenderer::Attack(animName);
  const TD::Unit* victim = _strikeDistance > 0 ? Victim() : nullptr;
  if (!victim) return;
  Vector3 way = victim->Owner()->Position() - _unit->Owner()->Position();
  float distance = std::abs(way.x);
  if (distance <= _strikeDistance) return;
  constexpr float Sideways = 0.25f;  // they stay apart before him as well
  // With the victim 4 away and a _strikeDistance of 1, x is scaled by 0.75, so the jump covers 3
  // and ends 1 short of it.
  way = {way.x * (1 - _strikeDistance / distance), way.y * Sideways};
  // An earlier jump must end before home is read below, or a place in mid-air would become the new
  // home.
  Return();

  auto jump = [&](SceneObject* object, float height) {
    Vector3 home = object->LocalPosition();
    engine::Sequence sequence;
    // There and back run one after the other. The object is set as the sequence's target so that
    // Return can find it.
    sequence.Append(LocalJumpTo(object, home + way, height, 1, _jumpSeconds));
    sequence.Append(LocalJumpTo(object, home, height, 1, _returnSeconds));
    sequence.SetTarget(object);
  };
  jump(Owner(), 0.25f);
  for (SceneObject* object : _jumpsToo) {
    if (object) jump(object, 0);
  }
}

void VelmoraEnemySkeletonRenderer::Cheer() {
  Idle();
  // Called every frame, so a new hop waits until the last one has ended.
  if (engine::Tweens::IsTweening(Owner())) return;
  static engine::RandomGenerator random(1);  // its own, so that looks change nothing in the fight
  LocalJumpTo(Owner(), Owner()->LocalPosition(), random.Range(0.2f, 0.5f), 1, random.Range(0.35f, 0.5f))
      .SetDelay(random.Range(0.0f, 0.25f));
}

void VelmoraEnemySkeletonRenderer::Return() {
  engine::Tweens::Kill(Owner(), true);
  for (SceneObject* object : _jumpsToo) {
    if (object) engine::Tweens::Kill(object, true);
  }
}

void VelmoraEnemySkeletonRenderer::OnDisable() {
  Return();
  BattleSkeletonRenderer::OnDisable();
}

void VelmoraWeaponRenderer::OnWake() {
  if (!_skeletonAnim) engine::Log::Error("A weapon's skeleton animation is missing.", Owner());
}

}  // namespace Quillora
