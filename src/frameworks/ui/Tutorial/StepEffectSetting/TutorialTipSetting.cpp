/*
 * Shows the shared speech bubble at a marker when a step begins and, if told to, fades it out when
 * the step ends.
 */
#include "frameworks/ui/Tutorial/StepEffectSetting/TutorialTipSetting.h"

#include "frameworks/ui/Tutorial/Basic/TutorialTip.h"
#include "frameworks/ui/Utils/ScreenPlace.h"

namespace Sorvani::Tutorial {

using namespace engine;

DESCRIBE(TutorialTipSetting) {
  FIELDS(_rTransPoint, _delaySecond, _message, _useLocalization, _hideWhenNextStep);
}

Task<> TutorialTipSetting::Show() {
  auto* tip = TutorialTip::Instance();
  if (!tip || !_rTransPoint) co_return;
  // The marker's x scale serves as the flip. The marker goes along too, so the bubble can follow
  // it.
  co_await tip->Show({Orvo::UI::ScreenPointOf(_rTransPoint), _rTransPoint->Owner()->LocalScale().x, _message,
                      _useLocalization, _rTransPoint},
                     _delaySecond);
}

Task<> TutorialTipSetting::Hide() {
  auto* tip = TutorialTip::Instance();
  if (tip && _hideWhenNextStep) co_await tip->Hide(false);
}

}  // namespace Sorvani::Tutorial
