#pragma once

#include "frameworks/ui/Tutorial/Basic/TutorialStep.h"

namespace Sorvani::Tutorial {

// Goes on by itself after a while. A step that isn't fully shown by then waits for the player.
class TutorialAutoNextSetting : public TutorialStepSetting {
  COMPONENT(TutorialAutoNextSetting)
public:
  engine::Task<> Show() override;

private:
  engine::Task<> Waiting();

  engine::Ref<TutorialStep> _tutStep;
  int Milisecond = 0;  // 0: never
};

}  // namespace Sorvani::Tutorial
