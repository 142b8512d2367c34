/*
 * Builds the endless tweens that move, turn or fade an object. Each Begin sets the starting place
 * or angle and returns a tween with -1 loops; the fade starts its own in Play and ends it when
 * disabled.
 */
#include "frameworks/ui/Utils/UI/TweenEffect/LoopEffects.h"

#include "engine/ui/Fades.h"

namespace Sorvani::Utils {

using namespace engine;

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
  // Modes after Beyond360 take the angle as it is. For the others the parent's rotation is taken
  // off: a target of 90 under a parent turned by 30 becomes 60.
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
  // Play sets no starting alpha, so without this the next fade would begin wherever this one was
  // stopped.
  _spriteRenderer->SetAlpha(_from);
}

}  // namespace Sorvani::Utils
