#pragma once

#include "engine/scene/SceneEvent.h"
#include "frameworks/ui/Tutorial/Basic/DialogueMessage.h"
#include "frameworks/ui/Tutorial/Basic/TutorialStep.h"

namespace Sorvani::Tutorial {

class TutorialDialogue;

// Holds the talk that belongs to a step. Whoever starts the dialogue takes it from here; the step itself
// doesn't.
class TutorialDialogueSetting : public TutorialStepSetting {
  COMPONENT(TutorialDialogueSetting)
public:
  engine::SceneEvent OnComplete, OnSkip;

  TutorialDialogue* Dialogue() const { return _dialogue; }
  const std::vector<DialogueMessage>& LstMessages() const { return _lstMessages; }

private:
  engine::Ref<TutorialDialogue> _dialogue;
  std::vector<DialogueMessage> _lstMessages;
};

}  // namespace Sorvani::Tutorial
