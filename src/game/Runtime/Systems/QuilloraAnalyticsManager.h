#pragma once

#include <string>
#include <string_view>

#include "engine/base/Event.h"

namespace Quillora {

enum class AnalyticsEventType {
  MainMenuLoaded,
  GameplayStarted,
  LevelStarted,
  LevelFailed,
  LevelCompleted,
  TutorialStepStarted,
  TutorialStepCompleted
};

struct AnalyticsEvent {
  AnalyticsEventType Type = AnalyticsEventType::MainMenuLoaded;
  int LevelId = 0;     // of a level that has started
  std::string Reason;  // why a level failed
  std::string Step;    // of the tutorial
};

// Tells the publisher how far players come. Each call writes a line to the log and passes one event on.
struct QuilloraAnalyticsManager {
  static engine::Event<const AnalyticsEvent&> OnEvent;  // here a publisher's service listens

  static void MainMenuLoaded();
  static void GameplayStarted();
  static void LevelStarted(int level);
  static void LevelStarted(int chapter, int stage);
  static void LevelFailed();
  static void LevelFailed(int chapter, int stage);
  static void LevelCompleted();
  static void LevelCompleted(int chapter, int stage);
  static void TutorialStepStarted(std::string_view step);
  static void TutorialStepCompleted();

  // The stage's place among all stages; without the table one that is made of both numbers.
  static int GetStageUniqueId(int chapter, int stage);
  static std::string GetStageCode(int chapter, int stage);  // "2-5"
};

}  // namespace Quillora
