#pragma once

#include "frameworks/ui/Tutorial/Basic/TutorialStep.h"
#include "frameworks/ui/Utils/UI/InvertMask/UIFocusMaskController.h"

namespace Sorvani::Tutorial {

// Covers the screen except for a hole around a marker.
class TutorialFocusMaskSetting : public TutorialStepSetting {
  COMPONENT(TutorialFocusMaskSetting)
public:
  engine::Task<> Show() override;
  engine::Task<> Hide() override;

private:
  engine::Ref<engine::RectTransform> _rTransPoint;
  Utils::FocusMaskShape _shape = Utils::FocusMaskShape::Circle;
  engine::Vector3 _scale{1, 1, 1};
  float _delaySecond = 0;
  bool _hideWhenNextStep = true;
};

}  // namespace Sorvani::Tutorial
