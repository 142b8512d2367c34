/*
 * Starts the tweens that move, turn, fade and shake scene objects, and describes the components
 * that hold their settings. The looping effects build their tween in Begin; the jump, the side
 * panel and the sliding panels start theirs when they are called. A tween runs from wherever its
 * object is, so several methods first put the object in its starting place or note how it stood.
 * Jump, slide and loop stop what still runs from an earlier call before they begin anew.
 */
#include "frameworks/ui/offered/Effects.h"

#include "engine/graphics/Camera.h"
#include "engine/ui/Fades.h"
#include "frameworks/ui/UIAnimation/UIAnimator.h"
#include "frameworks/ui/UIHelpers.h"

namespace Sorvani::Utils {

using namespace engine;

DESCRIBE(MoveLoopEffect) {
  BASE(TweenEffect);
  FIELDS(_trans, _fromPos, _endPos, _time, _ease);
}
DESCRIBE(TransformDoJump) {
  FIELDS(Type, FromTrans, ToTrans, Offset, Duration, Delay, _jumpPower, _jumpNumber, _jumpEase, _autoPlay,
         _inactiveAfterPlay, OnComplete);
  // Play has two overloads; the cast picks the one without arguments.
  type.Method<static_cast<void (TransformDoJump::*)()>(&TransformDoJump::Play)>("Play");
}

// The tween starts from where the object is, so it must stand at _fromPos first. Yoyo takes it
// back there on every second pass, without end.
Tween MoveLoopEffect::Begin() {
  SceneObject* object = _trans ? _trans.Get() : Owner();
  object->SetLocalPosition(_fromPos);
  return LocalMoveTo(object, _endPos, _time).SetEase(_ease).SetLoops(-1, LoopType::Yoyo);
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
  // Offset is added in the target's own space, before the target is converted to that of the
  // jumping object. fromPos is used as it is. Without a main camera the target isn't converted
  // either.
  Vector3 target = toPos + Offset;
  Camera* world = Camera::Main();
  if (Type == DoJumpType::UIToReal && world) target = Orvo::UI::WorldPointAt(world->WorldToScreen(target));
  if (Type == DoJumpType::RealToUI && world) target = world->ScreenToWorld(Orvo::UI::ScreenPointOf(target));
  Owner()->SetPosition(fromPos);
  _tweener = JumpTo(Owner(), target, _jumpPower, _jumpNumber, Duration).SetDelay(Delay).SetEase(_jumpEase);
  _tweener.OnComplete(this, [this] {
    // Switched off before the listeners are told, so that a listener may start the next jump,
    // which switches it on again.
    if (_inactiveAfterPlay) Owner()->SetActive(false);
    OnComplete();
  });
}

}  // namespace Sorvani::Utils

namespace Orvo::UI {

using namespace engine;
using Animation::AnimationType;
using Animation::UIAnimator;

DESCRIBE(UIShakePosEffect) {
  BASE(TweenEffect);
  FIELDS(_shakePower, _shakeVibrato, _time);
}
DESCRIBE(UIShakeBase) {
  BASE(TweenEffect);
  FIELDS(_time, _isLoop, _autoPlay);
}
DESCRIBE(UIShakeEffect) {
  BASE(UIShakeBase);
  FIELDS(_shakePower);
}
DESCRIBE(UIShakeNormalEffect) {
  BASE(UIShakeBase);
}
DESCRIBE(UIMoveToEffect) {
  FIELDS(_rectTrans, _canvasGr, _initPos, _moveToPosLeft, _moveToPosRight, _time);
}
DESCRIBE(ListUIAnimationComponent) {}
DESCRIBE(UIAnimationComponent) {
  BASE(UIShowable);
  FIELDS(DeactiveObjectWhenHide, ShowBehavior, HideBehavior, LoopBehavior);
}

Tween UIShakePosEffect::Begin() {
  return ShakePosition(Owner(), _time, {_shakePower, _shakePower}, _shakeVibrato)
      .SetEase(Ease::Linear)
      .SetLoops(-1, LoopType::Yoyo);
}

// Notes the angle before the shake turns it, so that Rest can put it back.
Tween UIShakeBase::Begin() {
  _originAngle = Owner()->LocalRotation();
  return Shake();
}

void UIShakeBase::Rest() {
  if (_originAngle) Owner()->SetLocalRotation(*_originAngle);
  _originAngle.reset();
}

Tween UIShakeEffect::Shake() {
  return ShakeRotation(Owner(), _time, _shakePower)
      .SetEase(Ease::Linear)
      .SetLoops(_isLoop ? -1 : 1, LoopType::Yoyo);
}

// Each turn takes a quarter of _time, which is therefore not the whole length: at 0.5 the ten
// swings take 1.25 s, and the last turn to 0 adds 0.125 s, or 0.1 s in a loop.
Tween UIShakeNormalEffect::Shake() {
  constexpr float RestSeconds = 0.1f;
  Sequence wobble;
  for (float degrees : {10.0f, 8.0f, 6.0f, 4.0f, 2.0f}) {
    wobble.Append(TurnTo(Owner(), degrees, _time * 0.25f));
    wobble.Append(TurnTo(Owner(), -degrees, _time * 0.25f));
  }
  wobble.Append(TurnTo(Owner(), 0, _isLoop ? RestSeconds : _time * 0.25f));
  if (_isLoop) wobble.SetLoops(-1, LoopType::Yoyo);
  return wobble.SetEase(Ease::Linear);
}

void UIMoveToEffect::ShowInstantFadeIn(bool left) {
  _rectTrans->SetAnchoredPosition(left ? _moveToPosLeft : _moveToPosRight);
  _canvasGr->SetAlpha(1);
}

void UIMoveToEffect::ShowInstantFadeOut() {
  _rectTrans->SetAnchoredPosition(_initPos);
  _canvasGr->SetAlpha(0);
}

Sequence UIMoveToEffect::MoveAndFade(Vector2 place, float alpha) {
  Sequence sequence;
  sequence.Append(AnchorMoveTo(_rectTrans, place, _time)).Join(FadeTo(_canvasGr, alpha, _time));
  return sequence;
}

// Sets the place but not the alpha, so the fade starts from the panel's present alpha.
Sequence UIMoveToEffect::PlayMoveFadeIn(bool left) {
  _rectTrans->SetAnchoredPosition(_initPos);
  return MoveAndFade(left ? _moveToPosLeft : _moveToPosRight, 1);
}

Sequence UIMoveToEffect::PlayMoveFadeOut() {
  return MoveAndFade(_initPos, 0);
}

// With the loop disabled it returns before the reset, and a loop that already runs goes on.
void UIAnimationComponent::StartLoopAnimation() {
  const Animation::UIAnimation& loop = LoopBehavior.Animation;
  if (!loop.Enabled()) return;
  ResetLoopAnimation();
  UIAnimator::StopAnimations(GetRect(), AnimationType::Loop, false);
  UIAnimator::MoveLoop(GetRect(), loop, StartPosition);
  UIAnimator::RotateLoop(GetRect(), loop, StartRotation);
  UIAnimator::ScaleLoop(GetRect(), loop);
  UIAnimator::FadeLoop(GetRect(), loop);
}

void UIAnimationComponent::ResetLoopAnimation() {
  UIAnimator::ResetAnimations(GetRect(), AnimationType::Loop);
}

void UIAnimationComponent::StopLoopAnimation() {
  UIAnimator::StopAnimations(GetRect(), AnimationType::Loop, true);
}

}  // namespace Orvo::UI

namespace Sorvani::UI {

using namespace engine;

DESCRIBE(UITweenAnchor) {
  FIELDS(_rTrans, _duration, _ease);
}
DESCRIBE(UITweenAnchorX) {
  BASE(UITweenAnchor);
  FIELDS(_xShow, _xHide);
}
DESCRIBE(UITweenAnchorY) {
  BASE(UITweenAnchor);
  FIELDS(_canvas, _yShow, _yHide);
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
    // Waits for the time and not for the tween, so the wait runs its full length even if the slide
    // is killed.
    co_await Delay(_duration);
  }
  SetDrawn(shows);
}

Tween UITweenAnchorX::SlideTo(float place, float seconds) {
  return AnchorMoveXTo(_rTrans, place, seconds);
}

Tween UITweenAnchorY::SlideTo(float place, float seconds) {
  return AnchorMoveYTo(_rTrans, place, seconds);
}

// A canvas set in the scene is kept; with none there or on the object, SetDrawn does nothing.
void UITweenAnchorY::OnWake() {
  if (!_canvas) _canvas = GetComponent<Canvas>();
}

void UITweenAnchorY::SetDrawn(bool drawn) {
  if (_canvas) _canvas->SetDrawn(drawn);
}

}  // namespace Sorvani::UI
