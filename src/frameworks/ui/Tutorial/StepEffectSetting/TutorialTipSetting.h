#pragma once

#include "engine/ui/RectTransform.h"
#include "frameworks/ui/Tutorial/Basic/TutorialStep.h"

namespace Sorvani::Tutorial {

// Shows the speech bubble at a marker; a mirrored marker mirrors it.
class TutorialTipSetting : public TutorialStepSetting {
  COMPONENT(TutorialTipSetting)
public:
  engine::Task<> Show() override;
  engine::Task<> Hide() override;

private:
  engine::Ref<engine::RectTransform> _rTransPoint;
  float _delaySecond = 0;
  std::string _message;
  bool _useLocalization = true;  // the message is a key
  bool _hideWhenNextStep = true;
};

}  // namespace Sorvani::Tutorial
