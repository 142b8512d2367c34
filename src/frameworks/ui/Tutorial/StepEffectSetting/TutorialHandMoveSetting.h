#pragma once

#include "engine/ui/RectTransform.h"
#include "frameworks/ui/Tutorial/Basic/TutorialStep.h"

namespace Sorvani::Tutorial {

// Lets the hand glide once along markers; the step is shown when it has arrived.
class TutorialHandMoveSetting : public TutorialStepSetting {
  COMPONENT(TutorialHandMoveSetting)
public:
  engine::Task<> Show() override;
  engine::Task<> Hide() override;

private:
  std::vector<engine::Ref<engine::RectTransform>> _lstPoints;
  int _delaySecond = 0;
  float _durSecond = 0.5f;  // from marker to marker
  bool _isLoop = true;
};

}  // namespace Sorvani::Tutorial
