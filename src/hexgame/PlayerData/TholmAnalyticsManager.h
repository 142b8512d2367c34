#pragma once

#include "engine/base/Callback.h"
#include "frameworks/core/Utils/AnalyticsEvent.h"

namespace Tarnholm {

// Tells the publisher how far players come. Each call writes a line to the log and passes one event on.
struct TholmAnalyticsManager {
  static engine::Event<const Orvo::AnalyticsEvent&> OnEvent;  // here a publisher's service listens

  static void MainMenuLoaded();
  static void GameplayStarted();
  static void LevelStarted(int level);
  static void LevelFailed();
  static void LevelCompleted();
  static void TutorialStepStarted(int step);
  static void TutorialStepCompleted();
};

}  // namespace Tarnholm
