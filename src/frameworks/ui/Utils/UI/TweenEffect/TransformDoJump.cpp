/*
 * Moves an object from one position to another with a jump tween, started by a call or on
 * enabling. Starting again kills the tween before, so one jump at a time drives the object.
 */
#include "frameworks/ui/Utils/UI/TweenEffect/TransformDoJump.h"

#include "engine/graphics/Camera.h"
#include "frameworks/ui/Utils/ScreenPlace.h"

namespace Sorvani::Utils {

using namespace engine;

DESCRIBE_ENUM(DoJumpType, UIToUI, RealToReal, UIToReal, RealToUI)
DESCRIBE(TransformDoJump) {
  FIELDS(Type, FromTrans, ToTrans, Offset, Duration, Delay, _jumpPower, _jumpNumber, _jumpEase, _autoPlay,
         _inactiveAfterPlay, OnComplete);
}

void TransformDoJump::OnEnable() {
  if (_autoPlay) Play();
}

void TransformDoJump::Play() {
  if (FromTrans && ToTrans) Play(FromTrans->Position(), ToTrans->Position());
}

void TransformDoJump::Play(Vector3 fromPos, Vector3 toPos) {
  _tweener.Kill();
  Owner()->SetActive(true);
  Vector3 target = toPos + Offset;
  Camera* world = Camera::Main();
  // Only the target is converted; the start is used as given. Offset is already in it, so it
  // counts in the target's own space. Without a main camera the target stays unconverted.
  if (Type == DoJumpType::UIToReal && world) target = Orvo::UI::WorldPointAt(world->WorldToScreen(target));
  if (Type == DoJumpType::RealToUI && world) target = world->ScreenToWorld(Orvo::UI::ScreenPointOf(target));
  Owner()->SetPosition(fromPos);
  _tweener = JumpTo(Owner(), target, _jumpPower, _jumpNumber, Duration).SetDelay(Delay).SetEase(_jumpEase);
  _tweener.OnComplete(this, [this] {
    if (_inactiveAfterPlay) Owner()->SetActive(false);
    OnComplete();
  });
}

}  // namespace Sorvani::Utils
