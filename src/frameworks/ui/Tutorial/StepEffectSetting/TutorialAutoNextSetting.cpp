/*
 * Starts a timer when its step shows and calls Next on the step once the time is up.
 */
#include "frameworks/ui/Tutorial/StepEffectSetting/TutorialAutoNextSetting.h"

namespace Sorvani::Tutorial {

using namespace engine;

DESCRIBE(TutorialAutoNextSetting) {
  FIELDS(_tutStep, Milisecond);
}

Task<> TutorialAutoNextSetting::Show() {
  // Not awaited: the step becomes Shown only after its settings finish, and Next is ignored until
  // then.
  Waiting();
  co_return;
}

Task<> TutorialAutoNextSetting::Waiting() {
  if (Milisecond <= 0) co_return;
  // Dividing by 1000.0 keeps fractions: 500 gives 0.5 seconds.
  co_await Seconds(Milisecond / 1000.0);
  if (Owner()->IsActive() && _tutStep) _tutStep->Next();
}

}  // namespace Sorvani::Tutorial
