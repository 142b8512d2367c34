#pragma once

#include "engine/tween/Tween.h"
#include "engine/ui/Label.h"
#include "frameworks/ui/Tutorial/Basic/TutorialStep.h"

namespace Sorvani::Tutorial {

// Types out what stands in a label.
class TutorialDoTextSetting : public TutorialStepSetting {
  COMPONENT(TutorialDoTextSetting)
public:
  engine::Task<> Show() override;

protected:
  void OnDisable() override;

private:
  engine::Ref<engine::Label> _txt;
  float _talkSpeed = 0.04f;  // seconds for a character
  float _delay = 0;
  int _loops = 0;

  engine::Tween _tweener;
};

}  // namespace Sorvani::Tutorial
