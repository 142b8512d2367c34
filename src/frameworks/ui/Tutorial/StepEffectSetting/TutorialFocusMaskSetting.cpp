/*
 * Opens the shared focus mask around a marker when the step shows. The marker's screen point is
 * taken once, before the delay, so later movement isn't followed.
 */
#include "frameworks/ui/Tutorial/StepEffectSetting/TutorialFocusMaskSetting.h"

#include "frameworks/ui/Utils/ScreenPlace.h"

namespace Sorvani::Tutorial {

using namespace engine;

DESCRIBE(TutorialFocusMaskSetting) {
  FIELDS(_rTransPoint, _shape, _scale, _delaySecond, _hideWhenNextStep);
}

Task<> TutorialFocusMaskSetting::Show() {
  auto* mask = Utils::UIFocusMaskController::Instance();
  if (!mask || !_rTransPoint) co_return;
  co_await mask->Show({Orvo::UI::ScreenPointOf(_rTransPoint), _scale.XY(), _shape}, _delaySecond);
}

Task<> TutorialFocusMaskSetting::Hide() {
  auto* mask = Utils::UIFocusMaskController::Instance();
  // With _hideWhenNextStep off, the mask stays up for the step that follows.
  if (mask && _hideWhenNextStep) co_await mask->Hide();
}

}  // namespace Sorvani::Tutorial
