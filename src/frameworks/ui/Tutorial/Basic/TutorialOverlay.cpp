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
  _cancelSource.Cancel();
  _cancelSource = {};
  CancellationSource::Token token = _cancelSource.GetToken();
  try {
    if (delaySecond > 0) co_await Delay(delaySecond, token);
    Owner()->SetActive(true);
    _imgOverlay->SetRaycastTarget(p.RayCast);
    Tweens::Kill(_imgOverlay);
    FadeTo(_imgOverlay, p.Alpha, _durSecond);
    co_await Delay(_durSecond, token);
  } catch (const TaskCancelled&) {
  }
}

Task<> TutorialOverlay::Hide() {
  _cancelSource.Cancel();
  _cancelSource = {};
  CancellationSource::Token token = _cancelSource.GetToken();
  Tweens::Kill(_imgOverlay);
  FadeTo(_imgOverlay, 0, _durSecond);
  try {
    co_await Delay(_durSecond, token);
    Owner()->SetActive(false);
  } catch (const TaskCancelled&) {  // shown again
  }
}

}  // namespace Sorvani::Tutorial
