/*
 * Switches objects off when the step shows and on after a delay, without making the step wait for
 * it.
 */
#include "frameworks/ui/Tutorial/StepEffectSetting/TutorialOnOffObjectSetting.h"

namespace Sorvani::Tutorial {

using namespace engine;

DESCRIBE(TutorialOnOffObjectSetting) {
  FIELDS(_lstObjs, _delaySecond, _isHide);
}

namespace {
void SetAllActive(const std::vector<Ref<SceneObject>>& objects, bool active) {
  for (const Ref<SceneObject>& object : objects) {
    if (object) object->SetActive(active);
  }
}
}  // namespace

Task<> TutorialOnOffObjectSetting::Show() {
  Waiting();
  co_return;
}

Task<> TutorialOnOffObjectSetting::Hide() {
  // Without _isHide, a delay still running goes on and turns the objects on even after the step.
  if (!_isHide) co_return;
  // Otherwise a pending delay would turn the objects on again after they were hidden here.
  _newest.Cancel();
  SetAllActive(_lstObjs, false);
}

Task<> TutorialOnOffObjectSetting::Waiting() {
  _newest.Begin();
  SetAllActive(_lstObjs, false);
  if (co_await _newest.Wait(_delaySecond)) SetAllActive(_lstObjs, true);
}

}  // namespace Sorvani::Tutorial
