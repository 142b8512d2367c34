/*
 * Starts and stops small tween effects. TweenEffect keeps one running tween: Play goes through
 * ForceStop, which kills it and calls Rest, and then stores what the subclass returns from Begin.
 * The scale effects restore their original size in Rest; the move, rotate and UI fade effects
 * leave the element as it stood. SpriteRendererFadeEffect and RectTransformDoJump don't use that
 * base and start their tweens directly.
 */
#include "frameworks/ui/UIAnimation/TweenEffects.h"

#include "engine/ui/Fades.h"

namespace Sorvani::Utils {

using namespace engine;

DESCRIBE(TweenEffect) {
  METHODS(Play, ForceStop);
}
DESCRIBE(UIMoveLoopEffect) {
  BASE(TweenEffect);
  FIELDS(_rTrans, _fromPos, _endPos, _time);
}
DESCRIBE(UIRotateLoopEffect) {
  BASE(TweenEffect);
  FIELDS(_rTrans, _initEulers, _rotationEulers, _timePerCycle, _mode, _loopType);
}
DESCRIBE(SpriteRendererFadeEffect) {
  FIELDS(_spriteRenderer, _duration, _delay, _from, _to);
}
DESCRIBE(RectTransformDoJump) {
  FIELDS(_cam, _rTrans);
}

void TweenEffect::OnEnable() {
  if (PlaysByItself()) Play();
}

void TweenEffect::Play() {
  ForceStop();
  _tween = Begin();
}

void TweenEffect::ForceStop() {
  _tween.Kill();
  Rest();
}

Tween UIMoveLoopEffect::Begin() {
  RectTransform* rect = _rTrans ? _rTrans.Get() : GetRect();
  rect->SetAnchoredPosition(_fromPos);
  return AnchorMoveTo(rect, _endPos, _time).SetEase(Ease::Linear).SetLoops(-1, LoopType::Yoyo);
}

Tween UIRotateLoopEffect::Begin() {
  SceneObject* object = _rTrans ? _rTrans->Owner() : Owner();
  object->SetRotation(_initEulers.z);
  float above = object->Parent() ? object->Parent()->Rotation() : 0;
  // An absolute angle has the parent's rotation taken off: 90 under a parent turned by 30 becomes
  // 60. The two adding modes come after Beyond360 in the enum; their angle is an amount to turn
  // by, so 90 stays 90.
  bool adds = _mode > Orvo::UI::Animation::RotateMode::Beyond360;
  return TurnIn(object, _rotationEulers.z - (adds ? 0 : above), _timePerCycle, _mode)
      .SetEase(Ease::Linear)
      .SetLoops(-1, _loopType);
}

void SpriteRendererFadeEffect::Play() {
  if (!_spriteRenderer) return;
  // Starts from the alpha the sprite has now; _from is applied when the component is disabled.
  FadeTo(_spriteRenderer, _to, _duration).SetDelay(_delay).SetLoops(-1, LoopType::Yoyo);
}

void SpriteRendererFadeEffect::OnDisable() {
  if (!_spriteRenderer) return;
  Tweens::Kill(_spriteRenderer);
  _spriteRenderer->SetAlpha(_from);
}

Task<> RectTransformDoJump::PlayAsync(Vector2 from, Vector2 to, Jump jump) {
  Owner()->SetActive(true);
  _rTrans->Owner()->SetPosition(from);
  JumpTo(_rTrans->Owner(), to, static_cast<float>(jump.JumpPower), jump.JumpNumber, jump.Duration)
      .SetDelay(jump.Delay)
      .SetEase(jump.Ease);
  // This is a timer of its own, not tied to the tween, so it has to include the delay: 0.5 and a
  // duration of 1 give 1.5 seconds.
  co_await Delay(jump.Duration + jump.Delay);
  if (jump.InactiveWhenComplete) Owner()->SetActive(false);
}

Task<> RectTransformDoJump::PlayAsync(const SceneObject* from, const SceneObject* to, Camera* fromCam,
                                      Camera* toCam, Jump jump) {
  auto place = [this](const SceneObject* object, Camera* camera) {
    // Finds the pixels where the given camera sees the object, then the place that _cam shows
    // there, so both ends of the jump lie in the view of one camera.
    Vector2 pixels = WorldToScreen(camera ? camera : _cam.Get(), object->Position());
    return ScreenToWorld(_cam, pixels).XY();
  };
  return PlayAsync(place(from, fromCam), place(to, toCam), jump);
}

}  // namespace Sorvani::Utils

namespace Orvo::UI {

using namespace engine;

DESCRIBE(UIFadeEffect) {
  BASE(TweenEffect);
  FIELDS(OnFinishFadeEffect, _resetOnComplete, _imageTargets, _textTargets, _fadeDuration, _fadeFrom, _fadeTo,
         _loops, _playOnEnable);
  METHODS(Show, Reset);
}
DESCRIBE(UIScaleLoopEffect) {
  BASE(TweenEffect);
  FIELDS(originScale, targetScale, time, ease);
}
DESCRIBE(UIPunchScaleEffect) {
  BASE(TweenEffect);
  FIELDS(originScale, punch, time);
}
DESCRIBE(UIPunchScaleLimitCountEffect) {
  BASE(TweenEffect);
  FIELDS(_duration, _loopCount, _originScale, _punch);
  METHODS(ShowEffect);
}

// Fade and scale -------------------------------------------------------------------------------------------

void UIFadeEffect::SetAlpha(float alpha) {
  _alpha = alpha;
  for (const auto* targets : {&_imageTargets, &_textTargets}) {
    for (const Ref<Graphic>& target : *targets) {
      if (target) target->SetAlpha(alpha);
    }
  }
}

Tween UIFadeEffect::Begin() {
  _alpha = _fadeFrom;
  // One tween drives _alpha and SetAlpha passes it on, so pictures and texts stay in step and the
  // end is reported once. With the default of -1 loops it runs for ever and never gets to
  // OnComplete.
  Tween tween = TweenTo(
      this, [this] { return _alpha; }, [this](float alpha) { SetAlpha(alpha); }, _fadeTo, _fadeDuration);
  tween.SetLoops(_loops, LoopType::Yoyo).OnComplete(this, [this] {
    // Listeners run before the reset, so they still meet the final alpha.
    OnFinishFadeEffect();
    if (_resetOnComplete) Reset();
  });
  return tween;
}

Tween UIScaleLoopEffect::Begin() {
  Owner()->SetLocalScale(originScale);
  return ScaleTo(Owner(), targetScale, time).SetEase(ease).SetLoops(-1, LoopType::Yoyo);
}

Tween UIPunchScaleEffect::Begin() {
  Owner()->SetLocalScale(originScale);
  return PunchScale(Owner(), punch, time, 1, 1).SetEase(Ease::Linear).SetLoops(-1, LoopType::Yoyo);
}

Tween UIPunchScaleLimitCountEffect::Begin() {
  // No starting scale is set here: Play has just gone through Rest, which put _originScale back,
  // so a repeated call doesn't punch from a half-grown size.
  return PunchScale(Owner(), _punch, _duration, 1, 1)
      .SetEase(Ease::Linear)
      .SetLoops(_loopCount, LoopType::Yoyo);
}

}  // namespace Orvo::UI
