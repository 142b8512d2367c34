/*
 * Runs a tutorial as a chain of steps linked by their ids. The manager plays a step, waits until
 * it is hidden, reports its id and looks up the one it names as next. A step starts all its
 * settings together and moves through Showing, Shown, Hidding and Hiden. That state is what Play
 * waits on and what decides whether Next is heeded.
 */
#include "frameworks/ui/Tutorial/TutorialManager.h"

#include "engine/base/Log.h"
#include "frameworks/ui/Tutorial/TutorialOverlay.h"

namespace Sorvani::Tutorial {

using namespace engine;

DESCRIBE(TutorialStepSetting) {}
DESCRIBE(TutorialStep) {
  METHODS(Next);
  FIELDS(_step, _nextStep, _qdToggle, _listSettings, OnStateChange);
}
DESCRIBE(TutorialManager) {
  FIELDS(Skip, ListSteps);
  METHODS(Play);
}
DESCRIBE(TutorialBridge) {}

void TutorialStep::ChangeState(TutorialStepState state) {
  _state = state;
  OnStateChange(state);
}

Task<> TutorialStep::Play() {
  // After this the state is Shown, and the loop checks it once a frame until a call to Hide has
  // finished.
  co_await Show();
  while (_state != TutorialStepState::Hiden) co_await NextFrame();
}

Task<> TutorialStep::Show() {
  ChangeState(TutorialStepState::Showing);
  if (_qdToggle) {
    _qdToggle->Show();
  } else {
    Log::Error("the tutorial step " + _step + " has no toggle", this);
  }
  std::vector<Task<>> settings;
  for (const Ref<TutorialStepSetting>& setting : _listSettings) {
    if (setting) settings.push_back(setting->Show());
  }
  // The settings run side by side: delays of 0.5 and 2 seconds take 2, not 2.5.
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
  if (_qdToggle) _qdToggle->SetVisible(false);
  ChangeState(TutorialStepState::Hiden);
}

void TutorialStep::Next() {
  // Hide leaves Shown as its first act, so a second tap does nothing.
  if (CanNext()) Hide();
}

void TutorialManager::OnInstanceWake() {
  if (Skip) Skip->Hide();
}

TutorialStep* TutorialManager::GetStep(std::string_view step) const {
  if (step.empty()) return nullptr;
  for (const Ref<TutorialStep>& candidate : ListSteps) {
    if (candidate && candidate->Step() == step) return candidate;
  }
  return nullptr;
}

Task<> TutorialManager::Play(std::string startStep) {
  if (_currentStep) {
    Log::Error("CurrentStep is running", this);
    co_return;
  }
  _currentStep = GetStep(startStep);
  while (_currentStep) {
    co_await _currentStep->Play();
    if (!_currentStep) break;
    // Told before NextStep is read, so a listener can still change what follows. An empty or
    // unknown id ends the chain.
    OnCompleteStep(_currentStep->Step());
    _currentStep = GetStep(_currentStep->NextStep());
  }
}

void TutorialManager::RegisterEvent(CallbackOwner owner, std::function<void(const std::string&)> callback) {
  OnCompleteStep.RemoveAll();
  OnCompleteStep.Add(owner, std::move(callback));
}

void TutorialManager::UnRegisterTutorialInScene(TutorialBridge* bridge) {
  // If another bridge has registered in the meantime, it stays.
  if (_tutInScene == bridge) _tutInScene = nullptr;
}

void TutorialBridge::OnWake() {
  if (auto* manager = TutorialManager::Instance()) manager->RegisterTutorialInScene(this);
}

void TutorialBridge::OnDestroy() {
  if (auto* manager = TutorialManager::Instance()) manager->UnRegisterTutorialInScene(this);
}

}  // namespace Sorvani::Tutorial
