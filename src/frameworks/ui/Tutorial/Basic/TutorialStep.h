#pragma once

#include <string>
#include <vector>

#include "engine/time/Task.h"
#include "frameworks/ui/UITab/QDToggle.h"
#include "frameworks/ui/Utils/SceneValueEvent.h"

namespace Sorvani::Tutorial {

enum class TutorialStepState { Showing, Shown, Hidding, Hiden };
DESCRIBED_ENUM(TutorialStepState)

// One thing that appears with a step and goes with it: a hand, a tip, a cover... The step waits for both.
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

}  // namespace Sorvani::Tutorial
