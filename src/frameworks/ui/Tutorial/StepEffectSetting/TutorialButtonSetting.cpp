/*
 * Switches a button by the state of its step: off while Showing, on once Shown, and off again with
 * the first click.
 */
#include "frameworks/ui/Tutorial/StepEffectSetting/TutorialButtonSetting.h"

namespace Sorvani::Tutorial {

DESCRIBE(TutorialButtonSetting) {
  FIELDS(_step, _btn);
}

void TutorialButtonSetting::OnWake() {
  if (_btn) _btn->OnClick.Add(this, &TutorialButtonSetting::OnClick);
  if (!_step) return;
  _step->OnStateChange.Add(this, &TutorialButtonSetting::OnStateChange);
  OnStateChange(_step->State());  // a step is showing before its settings wake
}

void TutorialButtonSetting::OnClick() {
  // Stays off until the step is Shown again, so a double tap counts once.
  _btn->SetInteractable(false);
}

void TutorialButtonSetting::OnStateChange(TutorialStepState state) {
  if (!_btn) return;
  // The two hiding states leave the button as it is.
  if (state == TutorialStepState::Showing) _btn->SetInteractable(false);
  if (state == TutorialStepState::Shown) _btn->SetInteractable(true);
}

}  // namespace Sorvani::Tutorial
