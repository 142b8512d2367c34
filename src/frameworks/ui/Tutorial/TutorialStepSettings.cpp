/*
 * Carries out what a tutorial step asks for: a button gated by the step's state, a screen cover, a
 * speech bubble and a tapping hand. The last three are thin: Show and Hide fetch a shared
 * instance, hand it their fields, and do nothing where there is none. The button instead listens
 * to its step's state changes.
 */
#include "frameworks/ui/Tutorial/TutorialStepSettings.h"

#include "frameworks/ui/Tutorial/TutorialHand.h"
#include "frameworks/ui/Tutorial/TutorialOverlay.h"
#include "frameworks/ui/UIHelpers.h"

namespace Sorvani::Tutorial {

using namespace engine;

DESCRIBE(TutorialButtonSetting) {
  FIELDS(_step, _btn);
}
DESCRIBE(TutorialOverlaySetting) {
  FIELDS(_alpha, _raycastTarget, _delaySecond, _hideWhenNextStep);
}
DESCRIBE(TutorialTipSetting) {
  FIELDS(_rTransPoint, _delaySecond, _message, _useLocalization, _hideWhenNextStep);
}
DESCRIBE(TutorialHandTouchSetting) {
  FIELDS(_rTransPoint, _showCircle, _delaySecond);
}

void TutorialButtonSetting::OnWake() {
  if (_btn) _btn->OnClick.Add(this, &TutorialButtonSetting::OnClick);
  if (!_step) return;
  _step->OnStateChange.Add(this, &TutorialButtonSetting::OnStateChange);
  OnStateChange(_step->State());  // a step is showing before its settings wake
}

void TutorialButtonSetting::OnClick() {
  _btn->SetInteractable(false);
}

// Other states leave the button as it is, so once pressed it stays locked until the step is Shown
// again.
void TutorialButtonSetting::OnStateChange(TutorialStepState state) {
  if (!_btn) return;
  if (state == TutorialStepState::Showing) _btn->SetInteractable(false);
  if (state == TutorialStepState::Shown) _btn->SetInteractable(true);
}

Task<> TutorialOverlaySetting::Show() {
  auto* overlay = TutorialOverlay::Instance();
  // The default _alpha of 168 becomes about 0.66. Without the cast, integer division would give 0
  // for anything below 255.
  if (overlay) co_await overlay->Show({static_cast<float>(_alpha) / 255, _raycastTarget}, _delaySecond);
}

Task<> TutorialOverlaySetting::Hide() {
  auto* overlay = TutorialOverlay::Instance();
  if (overlay && _hideWhenNextStep) co_await overlay->Hide();
}

Task<> TutorialTipSetting::Show() {
  auto* tip = TutorialTip::Instance();
  if (!tip || !_rTransPoint) co_return;
  co_await tip->Show({Orvo::UI::ScreenPointOf(_rTransPoint), _rTransPoint->Owner()->LocalScale().x, _message,
                      _useLocalization, _rTransPoint},
                     _delaySecond);
}

Task<> TutorialTipSetting::Hide() {
  auto* tip = TutorialTip::Instance();
  // Without _hideWhenNextStep the bubble is left standing and the task completes at once.
  if (tip && _hideWhenNextStep) co_await tip->Hide(false);
}

Task<> TutorialHandTouchSetting::Show() {
  auto* hand = TutorialHand::Instance();
  if (!hand || !_rTransPoint) co_return;
  const SceneObject* marker = _rTransPoint->Owner();
  co_await hand->ShowTouch({Orvo::UI::ScreenPointOf(_rTransPoint), marker->LocalRotation(),
                            marker->LocalScale().XY(), _showCircle, _rTransPoint},
                           _delaySecond);
}

Task<> TutorialHandTouchSetting::Hide() {
  // The hand has no setting that lets it stay for the next step.
  if (auto* hand = TutorialHand::Instance()) hand->Hide();
  co_return;
}

}  // namespace Sorvani::Tutorial
