/*
 * Moves elements by jumps and by slides. TransformDoJump keeps its tween, so a new jump replaces
 * the old one, and reports the landing through an event; RectTransformDoJump returns a task that
 * ends after the jump's time. UITweenAnchor holds the order of a slide for both showing and
 * hiding, while its subclass supplies the two places and the axis.
 */
#include "frameworks/ui/UIAnimation/TweenMoves.h"

#include "frameworks/ui/ScreenPlace.h"

namespace Sorvani::Utils {

using namespace engine;

DESCRIBE(TransformDoJump) {
  FIELDS(Type, FromTrans, ToTrans, Offset, Duration, Delay, _jumpPower, _jumpNumber, _jumpEase, _autoPlay,
         _inactiveAfterPlay, OnComplete);
  // Play is overloaded; the cast picks the one without arguments.
  type.Method<static_cast<void (TransformDoJump::*)()>(&TransformDoJump::Play)>("Play");
}
DESCRIBE(RectTransformDoJump) {
  FIELDS(_cam, _rTrans);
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
  // The jump stays in the space where it starts, so a target in the other space is replaced by the
  // point at the same screen position. Offset is already added and therefore counts in the
  // target's own space. Without a main camera the target stays as it is.
  if (Type == DoJumpType::UIToReal && world) target = Orvo::UI::WorldPointAt(world->WorldToScreen(target));
  if (Type == DoJumpType::RealToUI && world) target = world->ScreenToWorld(Orvo::UI::ScreenPointOf(target));
  Owner()->SetPosition(fromPos);
  _tweener = JumpTo(Owner(), target, _jumpPower, _jumpNumber, Duration).SetDelay(Delay).SetEase(_jumpEase);
  _tweener.OnComplete(this, [this] {
    // Deactivating comes first, so a listener that starts the next jump doesn't have its object
    // switched off right afterwards.
    if (_inactiveAfterPlay) Owner()->SetActive(false);
    OnComplete();
  });
}

Task<> RectTransformDoJump::PlayAsync(Vector2 from, Vector2 to, Jump jump) {
  Owner()->SetActive(true);
  _rTrans->Owner()->SetPosition(from);
  JumpTo(_rTrans->Owner(), to, static_cast<float>(jump.JumpPower), jump.JumpNumber, jump.Duration)
      .SetDelay(jump.Delay)
      .SetEase(jump.Ease);
  // The tween begins moving only after its delay, so the timer covers both.
  co_await Delay(jump.Duration + jump.Delay);
  if (jump.InactiveWhenComplete) Owner()->SetActive(false);
}

Task<> RectTransformDoJump::PlayAsync(const SceneObject* from, const SceneObject* to, Camera* fromCam,
                                      Camera* toCam, Jump jump) {
  auto place = [this](const SceneObject* object, Camera* camera) {
    Vector2 pixels = WorldToScreen(camera ? camera : _cam.Get(), object->Position());
    return ScreenToWorld(_cam, pixels).XY();
  };
  return PlayAsync(place(from, fromCam), place(to, toCam), jump);
}

}  // namespace Sorvani::Utils

namespace Sorvani::UI {

using namespace engine;

DESCRIBE(UITweenAnchor) {
  FIELDS(_rTrans, _duration, _ease);
}
DESCRIBE(UITweenAnchorX) {
  BASE(UITweenAnchor);
  FIELDS(_xShow, _xHide);
}

Task<> UITweenAnchor::Slide(float place, bool instant, bool shows) {
  if (shows) SetDrawn(true);
  Tweens::Kill(_rTrans);
  bool atOnce = instant || !Owner()->IsActiveInHierarchy();
  Tween slide = SlideTo(place, atOnce ? 0 : _duration);
  if (shows) slide.SetEase(_ease);
  if (atOnce) {
    slide.Complete();
  } else {
    co_await Delay(_duration);
  }
  // Drawing goes on before a slide in but off only after a slide out, so the panel can be seen on
  // the way in both cases.
  SetDrawn(shows);
}

Tween UITweenAnchorX::SlideTo(float place, float seconds) {
  return AnchorMoveXTo(_rTrans, place, seconds);
}

}  // namespace Sorvani::UI
