/*
 * Lists the fields of a setting that carries dialogue data and adds nothing to the step's show or
 * hide.
 */
#include "frameworks/ui/Tutorial/StepEffectSetting/TutorialDialogueSetting.h"

#include "frameworks/ui/Tutorial/Basic/TutorialDialogue.h"

namespace Sorvani::Tutorial {

DESCRIBE(TutorialDialogueSetting) {
  FIELDS(_dialogue, _lstMessages, OnComplete, OnSkip);
}

}  // namespace Sorvani::Tutorial
