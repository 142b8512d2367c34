#pragma once

#include "frameworks/core/Utils/ManualSingletonMono.h"
#include "frameworks/ui/Tutorial/Basic/TutorialStep.h"

namespace Sorvani::Tutorial {

class TutorialBridge;
class TutorialSkip;

// Leads the player through a chain of steps, one after the other: TutorialManager::Instance()->Play("First").
// One stands in each scene that has a tutorial.
class TutorialManager : public Orvo::ManualSingletonMono<TutorialManager> {
  COMPONENT(TutorialManager)
public:
  engine::Ref<TutorialSkip> Skip;  // may be none
  // With the id of each step that has ended.
  engine::Event<const std::string&> OnCompleteStep;
  std::vector<engine::Ref<TutorialStep>> ListSteps;

  // Completes when the chain has ended; at once if one is running or there is no such step.
  engine::Task<> Play(std::string startStep);
  TutorialStep* CurrentStep() const { return _currentStep; }  // none while idle
  TutorialStep* GetStep(std::string_view step) const;

  // The only listener from now on.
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

// Where a game's own tutorial logic of one scene takes hold.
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
