#pragma once

#include "frameworks/ui/Tutorial/Basic/TutorialStep.h"

namespace Quillora::Tutorial {

// The step in which the player makes his first spell. Its button crafts as the real one does.
class TutorialStepCraft : public engine::Component {
  COMPONENT(TutorialStepCraft)
public:
  void OnBtnCraft();

private:
  engine::Ref<Sorvani::Tutorial::TutorialStep> _step;
};

}  // namespace Quillora::Tutorial
