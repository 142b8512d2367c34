#pragma once

#include <string>

namespace Orvo {

enum class AnalyticsEventType {
  MainMenuLoaded,
  GameplayStarted,
  LevelStarted,
  LevelFailed,
  LevelCompleted,
  TutorialStepStarted,
  TutorialStepCompleted
};

// What a game tells its publisher.
struct AnalyticsEvent {
  AnalyticsEventType Type = AnalyticsEventType::MainMenuLoaded;
  int LevelId = 0;     // of a level that has started
  std::string Reason;  // why a level failed
  std::string Step;    // of the tutorial
};

}  // namespace Orvo
