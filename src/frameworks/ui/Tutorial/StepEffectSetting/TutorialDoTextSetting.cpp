/*
 * Types a label's own text out again with a tween. The step doesn't wait for the typing, and
 * disabling the component stops it.
 */
#include "frameworks/ui/Tutorial/StepEffectSetting/TutorialDoTextSetting.h"

#include "frameworks/ui/Utils/UI/TweenEffect/TweenDoText.h"

namespace Sorvani::Tutorial {

using namespace engine;

DESCRIBE(TutorialDoTextSetting) {
  FIELDS(_txt, _talkSpeed, _delay, _loops);
}

namespace {
constexpr float ShortestSeconds = 1.3f;
}

Task<> TutorialDoTextSetting::Show() {
  if (!_txt) co_return;
  // Two tweens would otherwise write to the same label.
  _tweener.Kill();
  _tweener = Utils::TypeText(_txt, _txt->Text(), _talkSpeed, ShortestSeconds);
  _tweener.SetDelay(_delay).SetLoops(_loops);
}

void TutorialDoTextSetting::OnDisable() {
  _tweener.Kill();
}

}  // namespace Sorvani::Tutorial
