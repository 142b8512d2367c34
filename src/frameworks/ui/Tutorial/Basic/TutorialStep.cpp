/*
 * Leads a step through its states and tells listeners of each change. Play shows the step and then
 * looks at the state every frame, so it ends whoever calls Hide.
 */
#include "frameworks/ui/Tutorial/Basic/TutorialStep.h"

#include "engine/base/Log.h"

namespace Sorvani::Tutorial {

using namespace engine;

DESCRIBE_ENUM(TutorialStepState, Showing, Shown, Hidding, Hiden)
DESCRIBE(TutorialStepSetting) {}
DESCRIBE(TutorialStep) {
  METHODS(Next);
  FIELDS(_step, _nextStep, _qdToggle, _listSettings, OnStateChange);
}

void TutorialStep::ChangeState(TutorialStepState state) {
  // Stored first, so listeners that ask State() see the new value.
  _state = state;
  OnStateChange(state);
}

Task<> TutorialStep::Play() {
  co_await Show();
  while (_state != TutorialStepState::Hiden) co_await NextFrame();
}

Task<> TutorialStep::Show() {
  // A new step starts as Hiden; without this change Play would end right after showing.
  ChangeState(TutorialStepState::Showing);
  if (_qdToggle) {
    _qdToggle->Show();
  } else {
    Log::Error("the tutorial step " + _step + " has no toggle", this);
  }
  std::vector<Task<>> settings;
  for (const Ref<TutorialStepSetting>& setting : _listSettings) {
    // All are started before the wait: settings of 1 and 2 seconds take 2 together, not 3.
    if (setting) settings.push_back(setting->Show());
  }
  co_await WhenAll(std::move(settings));
  ChangeState(TutorialStepState::Shown);
}

Task<> TutorialStep::Hide() {
  ChangeState(TutorialStepState::Hidding);
  std::vector<Task<>> settings;
  for (const Ref<TutorialStepSetting>& setting : _listSettings) {
    if (setting) settings.push_back(setting->Hide());
  }
  co_await WhenAll(std::move(settings));
  // The toggle goes last, so the settings can still be seen while they fade out.
  if (_qdToggle) _qdToggle->SetVisible(false);
  ChangeState(TutorialStepState::Hiden);
}

void TutorialStep::Next() {
  // Not awaited, as Play watches the state. Hide leaves Shown at once, so a second call does
  // nothing.
  if (CanNext()) Hide();
}

}  // namespace Sorvani::Tutorial
