/*
 * Fades, punches, shakes and slides interface elements with tweens. The fade, punch and shake
 * components keep their own tween and kill it before starting another, while the slide hands its
 * sequences to the caller. The shakes share one base, which remembers the resting angle and leaves
 * the motion itself to Begin.
 */
#include "frameworks/ui/Utils/UI/TweenEffect/UIEffects.h"

#include "engine/ui/Fades.h"
#include "engine/ui/Graphic.h"

namespace Orvo::UI {

using namespace engine;

DESCRIBE(UIFadeEffect) {
  FIELDS(OnFinishFadeEffect, _resetOnComplete, _imageTargets, _textTargets, _fadeDuration, _fadeFrom, _fadeTo,
         _loops, _playOnEnable);
  METHODS(Show, Reset);
}
DESCRIBE(UIPunchScaleLimitCountEffect) {
  FIELDS(_duration, _loopCount, _originScale, _punch);
  METHODS(ShowEffect);
}
DESCRIBE(UIShakeBase) {
  FIELDS(_time, _isLoop, _autoPlay);
  METHODS(Play, ForceStop);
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

// Fade ----------------------------------------------------------------------------------------------------

void UIFadeEffect::OnEnable() {
  if (_playOnEnable) Show();
}

void UIFadeEffect::SetAlpha(float alpha) {
  _alpha = alpha;
  for (const auto* targets : {&_imageTargets, &_textTargets}) {
    for (const Ref<Graphic>& target : *targets) {
      if (target) target->SetAlpha(alpha);
    }
  }
}

void UIFadeEffect::Show() {
  _tweener.Kill();
  _alpha = _fadeFrom;
  _tweener = TweenTo(
      this, [this] { return _alpha; }, [this](float alpha) { SetAlpha(alpha); }, _fadeTo, _fadeDuration);
  // Yoyo runs every second loop backwards, so an even count ends at _fadeFrom and an odd one at
  // _fadeTo. With -1 the fade repeats until it is killed, and the handler isn't reached.
  _tweener.SetLoops(_loops, LoopType::Yoyo).OnComplete(this, [this] {
    OnFinishFadeEffect();
    if (_resetOnComplete) Reset();
  });
}

void UIFadeEffect::Reset() {
  SetAlpha(1);
}

// Punch and shake -----------------------------------------------------------------------------------------

void UIPunchScaleLimitCountEffect::ShowEffect() {
  _tween.Kill();
  // A killed punch can leave the element half scaled; starting from _originScale keeps repeated
  // calls from adding up.
  Owner()->SetLocalScale(_originScale);
  _tween =
      PunchScale(Owner(), _punch, _duration, 1, 1).SetEase(Ease::Linear).SetLoops(_loopCount, LoopType::Yoyo);
}

void UIShakeBase::OnEnable() {
  if (_autoPlay) Play();
}

void UIShakeBase::Play() {
  // Must come before the angle is read: it puts the old angle back, so a restart in mid-shake
  // doesn't store a tilted one as the resting angle.
  ForceStop();
  _originAngle = Owner()->LocalRotation();
  _tween = Begin();
}

void UIShakeBase::ForceStop() {
  _tween.Kill();
  // The angle is stored from Play until the next ForceStop, even if the shake has ended by itself.
  // A second ForceStop in a row leaves the rotation alone.
  if (_originAngle) Owner()->SetLocalRotation(*_originAngle);
  _originAngle.reset();
}

Tween UIShakeEffect::Begin() {
  return ShakeRotation(Owner(), _time, _shakePower)
      .SetEase(Ease::Linear)
      .SetLoops(_isLoop ? -1 : 1, LoopType::Yoyo);
}

Tween UIShakeNormalEffect::Begin() {
  constexpr float RestSeconds = 0.1f;
  Sequence wobble;
  for (float degrees : {10.0f, 8.0f, 6.0f, 4.0f, 2.0f}) {
    wobble.Append(TurnTo(Owner(), degrees, _time * 0.25f));
    wobble.Append(TurnTo(Owner(), -degrees, _time * 0.25f));
  }
  // With _time 0.5 each turn takes 0.125 s: ten turns and this last one make 1.375 s. In a loop
  // the last takes 0.1 s instead, whatever _time is.
  wobble.Append(TurnTo(Owner(), 0, _isLoop ? RestSeconds : _time * 0.25f));
  if (_isLoop) wobble.SetLoops(-1, LoopType::Yoyo);
  return wobble.SetEase(Ease::Linear);
}

// Slide ---------------------------------------------------------------------------------------------------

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
  // Join lets the fade run beside the move, so both end after _time.
  sequence.Append(AnchorMoveTo(_rectTrans, place, _time)).Join(FadeTo(_canvasGr, alpha, _time));
  return sequence;
}

Sequence UIMoveToEffect::PlayMoveFadeIn(bool left) {
  // Only the place is reset; the fade goes on from the alpha the group has now.
  _rectTrans->SetAnchoredPosition(_initPos);
  return MoveAndFade(left ? _moveToPosLeft : _moveToPosRight, 1);
}

Sequence UIMoveToEffect::PlayMoveFadeOut() {
  return MoveAndFade(_initPos, 0);
}

}  // namespace Orvo::UI
