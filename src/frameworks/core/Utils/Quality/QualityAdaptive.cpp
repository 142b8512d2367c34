/*
 * Averages the frame rate over an interval and moves the quality by one level when the average
 * lies beyond a threshold. OnUpdate feeds the average; the routine begun in OnStart reads it and
 * clears it for the next interval. The component destroys itself once the rate is stable or the
 * level keeps turning back.
 */
#include "frameworks/core/Utils/Quality/QualityAdaptive.h"

#include "engine/base/Log.h"
#include "engine/time/Time.h"
#include "frameworks/core/Utils/Quality/QualityManager.h"

namespace Orvo {

DESCRIBE(QualityAdaptive) {
  FIELDS(TimeIntervalToAdaptQualitySettings, LowerFPSThreshold, UpperFPSThreshold);
}

namespace {

std::string LevelName() {
  return engine::EnumName(QualityManager::Instance().GetQualityLevel());
}

}  // namespace

float QualityAdaptive::UpdateCumulativeAverageFPS(float newFPS) {
  ++numberOfDataPoints;
  // A running mean without a stored sum: 30, then 60, gives 30 + (60 - 30) / 2 = 45.
  currentAverageFps += (newFPS - currentAverageFps) / static_cast<float>(numberOfDataPoints);
  return currentAverageFps;
}

void QualityAdaptive::OnStart() {
  StartRoutine(Adapt());
}

void QualityAdaptive::OnUpdate() {
  if (engine::Time::Delta() > 0) UpdateCumulativeAverageFPS(1 / engine::Time::Delta());
}

engine::Routine QualityAdaptive::Adapt() {
  QualityManager& quality = QualityManager::Instance();
  while (true) {
    co_await engine::Seconds(TimeIntervalToAdaptQualitySettings);
    engine::Log::Info(
        fmt::format("Current Average Framerate is: {} stability={}", currentAverageFps, stability));
    if (currentAverageFps < LowerFPSThreshold && !quality.IsMinQuality()) {
      quality.DecreaseLevel();
      --stability;
      // The flag starts false, so a first drop counts as a turn too. Down, up, down makes three
      // and stops at the lower level.
      if (!lastMovementWasDown) ++flickering;
      lastMovementWasDown = true;
      engine::Log::Info(fmt::format("Reducing Quality Level, now {}", LevelName()));
      if (flickering > 1) {
        engine::Log::Info(fmt::format("Flickering detected, staying at {} to stabilise.", LevelName()));
        break;
      }
    } else if (currentAverageFps > UpperFPSThreshold && !quality.IsMaxQuality()) {
      quality.IncreaseLevel();
      --stability;
      if (lastMovementWasDown) ++flickering;
      lastMovementWasDown = false;
      engine::Log::Info(fmt::format("Increasing Quality Level, now {}", LevelName()));
    } else {
      // Also reached when the level is at its end and cannot move further.
      ++stability;
    }
    // Each change costs one, so two changes need six quiet intervals to reach 4.
    if (stability > 3) {
      engine::Log::Info("Framerate is stable now, removing automatic adaptation.");
      break;
    }
    numberOfDataPoints = 0;
    currentAverageFps = 0;
  }
  engine::Destroy(this);
}

}  // namespace Orvo
