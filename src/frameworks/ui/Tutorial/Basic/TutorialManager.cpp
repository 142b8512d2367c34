/*
 * Runs a chain of steps by id: Play awaits a step, reports its id and looks up the next, until an
 * id leads nowhere. _currentStep doubles as the sign that a chain is running. Bridges sign in when
 * they wake and out when they are destroyed.
 */
#include "frameworks/ui/Tutorial/Basic/TutorialManager.h"

#include "engine/base/Log.h"
#include "frameworks/ui/Tutorial/Basic/TutorialSkip.h"

namespace Sorvani::Tutorial {

using namespace engine;

DESCRIBE(TutorialManager) {
  FIELDS(Skip, ListSteps);
}
DESCRIBE(TutorialBridge) {}

void TutorialManager::OnInstanceWake() {
  if (Skip) Skip->Hide();
}

TutorialStep* TutorialManager::GetStep(std::string_view step) const {
  // An empty id ends the chain, even if a listed step has no id itself.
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
    // The reference is checked again, as it may have become empty during the wait.
    if (!_currentStep) break;
    OnCompleteStep(_currentStep->Step());
    // Read after the event, so a listener can still set what follows.
    _currentStep = GetStep(_currentStep->NextStep());
  }
}

void TutorialManager::RegisterEvent(CallbackOwner owner, std::function<void(const std::string&)> callback) {
  OnCompleteStep.RemoveAll();
  OnCompleteStep.Add(owner, std::move(callback));
}

void TutorialManager::UnRegisterTutorialInScene(TutorialBridge* bridge) {
  // A bridge that goes late must not remove one that has registered since.
  if (_tutInScene == bridge) _tutInScene = nullptr;
}

void TutorialBridge::OnWake() {
  if (auto* manager = TutorialManager::Instance()) manager->RegisterTutorialInScene(this);
}

void TutorialBridge::OnDestroy() {
  if (auto* manager = TutorialManager::Instance()) manager->UnRegisterTutorialInScene(this);
}

}  // namespace Sorvani::Tutorial
