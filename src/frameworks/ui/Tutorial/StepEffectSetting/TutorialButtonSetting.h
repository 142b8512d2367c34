#pragma once

#include "engine/ui/Button.h"
#include "frameworks/ui/Tutorial/Basic/TutorialStep.h"

namespace Sorvani::Tutorial {

// Lets a step's button be pressed once, and only while the step is fully shown. What the button does is told
// elsewhere.
class TutorialButtonSetting : public engine::Component {
  COMPONENT(TutorialButtonSetting)
protected:
  void OnWake() override;

private:
  void OnClick();
  void OnStateChange(TutorialStepState state);

  engine::Ref<TutorialStep> _step;
  engine::Ref<engine::Button> _btn;
};

}  // namespace Sorvani::Tutorial
