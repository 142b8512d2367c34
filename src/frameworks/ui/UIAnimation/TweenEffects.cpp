#include "frameworks/ui/UIAnimation/TweenEffects.h"

#include "engine/ui/Fades.h"

namespace Sorvani::Utils {

using namespace engine;

DESCRIBE(TweenEffect) {
  METHODS(Play, ForceStop);
}
DESCRIBE(MoveLoopEffect) {
  BASE(TweenEffect);
  FIELDS(_trans, _fromPos, _endPos, _time, _ease);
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

Tween MoveLoopEffect::Begin() {
  SceneObject* object = _trans ? _trans.Get() : Owner();
  object->SetLocalPosition(_fromPos);
  return LocalMoveTo(object, _endPos, _time).SetEase(_ease).SetLoops(-1, LoopType::Yoyo);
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
  bool adds = _mode > Orvo::UI::Animation::RotateMode::Beyond360;
  return TurnIn(object, _rotationEulers.z - (adds ? 0 : above), _timePerCycle, _mode)
      .SetEase(Ease::Linear)
      .SetLoops(-1, _loopType);
}

void SpriteRendererFadeEffect::Play() {
  if (!_spriteRenderer) return;
  FadeTo(_spriteRenderer, _to, _duration).SetDelay(_delay).SetLoops(-1, LoopType::Yoyo);
}

void SpriteRendererFadeEffect::OnDisable() {
  if (!_spriteRenderer) return;
  Tweens::Kill(_spriteRenderer);
  _spriteRenderer->SetAlpha(_from);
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
DESCRIBE(UIShakePosEffect) {
  BASE(TweenEffect);
  FIELDS(_shakePower, _shakeVibrato, _time);
}
DESCRIBE(UIPunchScaleLimitCountEffect) {
  BASE(TweenEffect);
  FIELDS(_duration, _loopCount, _originScale, _punch);
  METHODS(ShowEffect);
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
  Tween tween = TweenTo(
      this, [this] { return _alpha; }, [this](float alpha) { SetAlpha(alpha); }, _fadeTo, _fadeDuration);
  tween.SetLoops(_loops, LoopType::Yoyo).OnComplete(this, [this] {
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

Tween UIShakePosEffect::Begin() {
  return ShakePosition(Owner(), _time, {_shakePower, _shakePower}, _shakeVibrato)
      .SetEase(Ease::Linear)
      .SetLoops(-1, LoopType::Yoyo);
}

Tween UIPunchScaleLimitCountEffect::Begin() {
  return PunchScale(Owner(), _punch, _duration, 1, 1)
      .SetEase(Ease::Linear)
      .SetLoops(_loopCount, LoopType::Yoyo);
}

// Shake ----------------------------------------------------------------------------------------------------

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

}  // namespace Orvo::UI
