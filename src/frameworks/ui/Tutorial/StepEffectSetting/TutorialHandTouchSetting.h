#pragma once

#include "engine/ui/RectTransform.h"
#include "frameworks/ui/Tutorial/Basic/TutorialStep.h"

namespace Sorvani::Tutorial {

// Lets the hand tap on a marker.
class TutorialHandTouchSetting : public TutorialStepSetting {
  COMPONENT(TutorialHandTouchSetting)
public:
  engine::Task<> Show() override;
  engine::Task<> Hide() override;

private:
  engine::Ref<engine::RectTransform> _rTransPoint;
  bool _showCircle = true;
  float _delaySecond = 0;
};

}  // namespace Sorvani::Tutorial
