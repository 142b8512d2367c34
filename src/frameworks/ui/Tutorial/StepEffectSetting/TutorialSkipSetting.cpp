/*
 * Hands the placement and delay to the skip button without awaiting it, so the delay does not hold
 * up the step.
 */
#include "frameworks/ui/Tutorial/StepEffectSetting/TutorialSkipSetting.h"

namespace Sorvani::Tutorial {

using namespace engine;

DESCRIBE(TutorialSkipSetting) {
  FIELDS(_skip, _alignment, _anchorPos, _milisecondDelay, _inactiveAfterClick);
}

Task<> TutorialSkipSetting::Show() {
  if (_skip) _skip->Show(_alignment, _anchorPos, _milisecondDelay, _inactiveAfterClick);
  co_return;
}

Task<> TutorialSkipSetting::Hide() {
  if (_skip) _skip->Hide();
  co_return;
}

}  // namespace Sorvani::Tutorial
