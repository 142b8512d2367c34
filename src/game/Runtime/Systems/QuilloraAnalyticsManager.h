#pragma once

#include <string>
#include <string_view>

#include "engine/base/Callback.h"
#include "frameworks/core/Utils/AnalyticsEvent.h"

namespace Quillora {

using Orvo::AnalyticsEvent;
using Orvo::AnalyticsEventType;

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
