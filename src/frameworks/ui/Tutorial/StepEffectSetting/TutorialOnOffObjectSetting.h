#pragma once

#include "frameworks/ui/Tutorial/Basic/TutorialStep.h"
#include "frameworks/ui/Utils/NewestWish.h"

namespace Sorvani::Tutorial {

// Switches objects off for a while, at the beginning of the step.
class TutorialOnOffObjectSetting : public TutorialStepSetting {
  COMPONENT(TutorialOnOffObjectSetting)
public:
  engine::Task<> Show() override;
  engine::Task<> Hide() override;

private:
  engine::Task<> Waiting();

  std::vector<engine::Ref<engine::SceneObject>> _lstObjs;
  float _delaySecond = 0;
  bool _isHide = false;  // and off when the step ends
  Orvo::UI::NewestWish _newest;
};

}  // namespace Sorvani::Tutorial
