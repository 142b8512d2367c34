/*
 * Fades a canvas group with its step. The waits are worked out from the durations rather than
 * taken from the tween, so killing the tween doesn't shorten them.
 */
#include "frameworks/ui/Tutorial/StepEffectSetting/TutorialFadeSetting.h"

#include "engine/ui/Fades.h"

namespace Sorvani::Tutorial {

using namespace engine;

DESCRIBE(TutorialFadeSetting) {
  FIELDS(_canvasGroup, _from, _to, _delay, _duration, _loops, _instant, _isHide, _isHideInstant);
}

Task<> TutorialFadeSetting::Show() {
  if (!_canvasGroup) co_return;
  _tweener.Kill();
  // Set before the delay, so the group doesn't show its old opacity meanwhile.
  _canvasGroup->SetAlpha(_from);
  if (_instant) {
    if (_delay > 0) co_await Delay(_delay);
    _canvasGroup->SetAlpha(1);
    co_return;
  }
  _tweener = FadeTo(_canvasGroup, _to, _duration).SetDelay(_delay).SetLoops(_loops);
  // A duration of 0.5 and a delay of 0.2 hold the step for 0.7 seconds, however many loops follow.
  co_await Delay(_duration + _delay);
}

Task<> TutorialFadeSetting::Hide() {
  if (!_canvasGroup) co_return;
  _tweener.Kill();
  // Without _isHide the group keeps the opacity it has reached.
  if (!_isHide) co_return;
  if (_isHideInstant) {
    _canvasGroup->SetAlpha(0);
  } else {
    _tweener = FadeTo(_canvasGroup, 0, _duration);
  }
  co_await Delay(_duration);
}

void TutorialFadeSetting::OnDisable() {
  _tweener.Kill();
}

}  // namespace Sorvani::Tutorial
