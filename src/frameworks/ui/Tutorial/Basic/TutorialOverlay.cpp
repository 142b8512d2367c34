/*
 * Fades an image between clear and a given opacity, with the object active from the start of a
 * show until a fade-out has run its course. Show and Hide share _newest and kill the other's tween
 * before starting their own.
 */
#include "frameworks/ui/Tutorial/Basic/TutorialOverlay.h"

#include "engine/tween/Tween.h"
#include "engine/ui/Fades.h"

namespace Sorvani::Tutorial {

using namespace engine;

DESCRIBE(TutorialOverlay) {
  FIELDS(_imgOverlay, _durSecond);
}

void TutorialOverlay::OnInstanceWake() {
  Owner()->SetActive(false);
}

Task<> TutorialOverlay::Show(Param p, float delaySecond) {
  _newest.Begin();
  if (!co_await _newest.Wait(delaySecond)) co_return;
  Owner()->SetActive(true);
  _imgOverlay->SetRaycastTarget(p.RayCast);
  Tweens::Kill(_imgOverlay);
  FadeTo(_imgOverlay, p.Alpha, _durSecond);
  co_await _newest.Wait(_durSecond);
}

Task<> TutorialOverlay::Hide() {
  _newest.Begin();
  Tweens::Kill(_imgOverlay);
  FadeTo(_imgOverlay, 0, _durSecond);
  // If a newer call took over during the fade, the object must stay active for it.
  if (co_await _newest.Wait(_durSecond)) Owner()->SetActive(false);
}

}  // namespace Sorvani::Tutorial
