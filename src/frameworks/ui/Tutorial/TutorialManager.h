#pragma once

#include <string>
#include <vector>

#include "engine/time/Task.h"
#include "frameworks/core/Utils/Singleton.h"
#include "frameworks/ui/UIButton/UIQDTab.h"
#include "frameworks/ui/UIHelpers.h"

// Lessons, and the steps that they consist of.

namespace Sorvani::Tutorial {

class TutorialBridge;
class TutorialSkip;

enum class TutorialStepState { Showing, Shown, Hidding, Hiden };

// One thing that appears with a step and goes with it: a hand, a tip, a cover... The step waits until it has
// come, and later until it has gone.
class TutorialStepSetting : public engine::Component {
  COMPONENT(TutorialStepSetting)
public:
  virtual engine::Task<> Show() { co_return; }
  virtual engine::Task<> Hide() { co_return; }
};

// One step of a tutorial. It is shown with all its settings until something calls Next, usually the button
// that the player is to tap.
class TutorialStep : public engine::Component {
  COMPONENT(TutorialStep)
public:
  Orvo::UI::SceneValueEvent<TutorialStepState> OnStateChange;

  const std::string& Step() const { return _step; }
  // Read when this step has ended, so a running step may choose what follows.
  const std::string& NextStep() const { return _nextStep; }
  void SetNextStep(std::string nextStep) { _nextStep = std::move(nextStep); }
  TutorialStepState State() const { return _state; }

  // Shows it, and completes once it is hidden again.
  virtual engine::Task<> Play();
  // Complete when the slowest setting is.
  virtual engine::Task<> Show();
  virtual engine::Task<> Hide();
  // For kinds of steps that can be skipped.
  virtual void Skip() {}
  // On to the next step; ignored unless this one is Shown.
  void Next();
  bool CanNext() const { return _state == TutorialStepState::Shown; }

private:
  void ChangeState(TutorialStepState state);

  std::string _step, _nextStep;
  engine::Ref<Orvo::Utils::QDToggle> _qdToggle;
  std::vector<engine::Ref<TutorialStepSetting>> _listSettings;

  TutorialStepState _state = TutorialStepState::Hiden;
};

// Leads the player through a chain of steps, one after the other: TutorialManager::Instance()->Play("First").
// One stands in each scene that has a tutorial.
class TutorialManager : public Orvo::ManualSingletonMono<TutorialManager> {
  COMPONENT(TutorialManager)
public:
  engine::Ref<TutorialSkip> Skip;  // may be none
  // After each step; listeners get its id.
  engine::Event<const std::string&> OnCompleteStep;
  std::vector<engine::Ref<TutorialStep>> ListSteps;

  // Completes when the chain has ended; at once if one is running or there is no such step.
  engine::Task<> Play(std::string startStep);
  TutorialStep* CurrentStep() const { return _currentStep; }  // none while idle
  TutorialStep* GetStep(std::string_view step) const;

  // Removes all listeners of OnCompleteStep and adds this one.
  void RegisterEvent(engine::CallbackOwner owner, std::function<void(const std::string&)> callback);

  TutorialBridge* CurrentBridge() const { return _tutInScene; }
  void RegisterTutorialInScene(TutorialBridge* bridge) { _tutInScene = bridge; }
  void UnRegisterTutorialInScene(TutorialBridge* bridge);

protected:
  void OnInstanceWake() override;

private:
  engine::Ref<TutorialStep> _currentStep;
  engine::Ref<TutorialBridge> _tutInScene;
};

// Base of a game's own tutorial logic for one scene.
class TutorialBridge : public engine::Component {
  COMPONENT(TutorialBridge)
public:
  virtual void ExcuteWhenBeginStartScene() = 0;
  virtual void ExcuteWhenFinishLoadScene() = 0;

protected:
  void OnWake() override;
  void OnDestroy() override;
};

}  // namespace Sorvani::Tutorial
