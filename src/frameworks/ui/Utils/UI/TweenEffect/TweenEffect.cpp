#include "frameworks/ui/Utils/UI/TweenEffect/TweenEffect.h"

#include "engine/ui/Fades.h"
#include "engine/ui/RectTransform.h"

namespace Sorvani::Utils {

using namespace engine;

DESCRIBE(TweenEffect) {}
DESCRIBE(MoveLoopEffect) {
  FIELDS(_trans, _fromPos, _endPos, _time, _ease);
}
DESCRIBE(UIMoveLoopEffect) {
  FIELDS(_rTrans, _fromPos, _endPos, _time);
}
DESCRIBE(UIRotateLoopEffect) {
  FIELDS(_rTrans, _initEulers, _rotationEulers, _timePerCycle, _mode, _loopType);
}
DESCRIBE(UIScaleLoopEffect) {
  FIELDS(originScale, targetScale, time, ease);
}
DESCRIBE(UIPunchScaleEffect) {
  FIELDS(originScale, punch, time);
}
DESCRIBE(UIShakePosEffect) {
  FIELDS(_shakePower, _shakeVibrato, _time);
}
DESCRIBE(SpriteRendererFadeEffect) {
  FIELDS(_spriteRenderer, _duration, _delay, _from, _to);
}

void TweenEffect::Restart() {
  _tween.Kill();
  _tween = Begin();
}

void TweenEffect::OnDisable() {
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
