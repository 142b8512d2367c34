/*
 * Puts the shared hand on a marker and takes it away when the step hides. The step waits for the
 * delay, not for the tap.
 */
#include "frameworks/ui/Tutorial/StepEffectSetting/TutorialHandTouchSetting.h"

#include "frameworks/ui/Tutorial/Basic/TutorialHand.h"
#include "frameworks/ui/Utils/ScreenPlace.h"

namespace Sorvani::Tutorial {

using namespace engine;

DESCRIBE(TutorialHandTouchSetting) {
  FIELDS(_rTransPoint, _showCircle, _delaySecond);
}

Task<> TutorialHandTouchSetting::Show() {
  auto* hand = TutorialHand::Instance();
  if (!hand || !_rTransPoint) co_return;
  const SceneObject* marker = _rTransPoint->Owner();
  // Angle and scale are read once, now; the marker goes along as well, so the hand can follow its
  // position.
  co_await hand->ShowTouch({Orvo::UI::ScreenPointOf(_rTransPoint), marker->LocalRotation(),
                            marker->LocalScale().XY(), _showCircle, _rTransPoint},
                           _delaySecond);
}

Task<> TutorialHandTouchSetting::Hide() {
  if (auto* hand = TutorialHand::Instance()) hand->Hide();
  co_return;
}

}  // namespace Sorvani::Tutorial
