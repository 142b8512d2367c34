#pragma once

#include "frameworks/ui/Tutorial/Basic/TutorialStep.h"

namespace Sorvani::Tutorial {

// Dims the screen. Unless told so, the cover stays for the next step.
class TutorialOverlaySetting : public TutorialStepSetting {
  COMPONENT(TutorialOverlaySetting)
public:
  engine::Task<> Show() override;
  engine::Task<> Hide() override;

private:
  int _alpha = 168;  // of 255
  bool _raycastTarget = true;
  float _delaySecond = 0;
  bool _hideWhenNextStep = false;
};

}  // namespace Sorvani::Tutorial
