/*
 * Passes a step's begin and end on to the shared TutorialOverlay, and does nothing when there is
 * none.
 */
#include "frameworks/ui/Tutorial/StepEffectSetting/TutorialOverlaySetting.h"

#include "frameworks/ui/Tutorial/Basic/TutorialOverlay.h"

namespace Sorvani::Tutorial {

using namespace engine;

DESCRIBE(TutorialOverlaySetting) {
  FIELDS(_alpha, _raycastTarget, _delaySecond, _hideWhenNextStep);
}

Task<> TutorialOverlaySetting::Show() {
  auto* overlay = TutorialOverlay::Instance();
  // The byte becomes a fraction: the default 168 gives 168 / 255, about 0.66.
  if (overlay) co_await overlay->Show({static_cast<float>(_alpha) / 255, _raycastTarget}, _delaySecond);
}

Task<> TutorialOverlaySetting::Hide() {
  auto* overlay = TutorialOverlay::Instance();
  if (overlay && _hideWhenNextStep) co_await overlay->Hide();
}

}  // namespace Sorvani::Tutorial
