/*
 * Picks a quality level from the device's figures and lets the measured frame rate correct it.
 * Whatever chooses the level, the change goes through SetLevel, which derives the two effect
 * switches and tells listeners. QualityAdaptive gathers an average in OnUpdate, while the Adapt
 * routine wakes at intervals, judges that average, moves at most one level and clears the average
 * for the next interval.
 */
#include "frameworks/core/offered/QualityManager.h"

#include "engine/app/Device.h"
#include "engine/base/Log.h"
#include "engine/time/Time.h"

namespace Orvo {

DESCRIBE(QualityAdaptive) {
  FIELDS(TimeIntervalToAdaptQualitySettings, LowerFPSThreshold, UpperFPSThreshold);
}

namespace {

std::string LevelName() {
  return engine::EnumName(QualityManager::Instance().GetQualityLevel());
}

}  // namespace

void QualityManager::SetLevel(QualityLevel level) {
  // The switches are derived before the early return, so a call with the current level still
  // brings them back in line with it. Listeners hear only of a real change.
  EnableBeautify = level >= QualityLevel::Medium;
  EnableReflection = level == QualityLevel::High;
  if (level == _level) return;
  _level = level;
  OnQualityChanged();
}

void QualityManager::IncreaseLevel() {
  // Stepping by number relies on the enumerators staying consecutive, from Low up to High.
  if (!IsMaxQuality()) SetLevel(static_cast<QualityLevel>(static_cast<int>(_level) + 1));
}
void QualityManager::DecreaseLevel() {
  if (!IsMinQuality()) SetLevel(static_cast<QualityLevel>(static_cast<int>(_level) - 1));
}

void QualityManager::AutoDetectQualityLevel() {
  using engine::Device;
  engine::Vector2 screen = Device::ScreenSize();
  AutoDetectQualityLevel({Device::ShaderLevel(), Device::GraphicsMemoryMegabytes(), Device::ProcessorCount(),
                          static_cast<int>(screen.x), static_cast<int>(screen.y)});
}

void QualityManager::AutoDetectQualityLevel(const DeviceFigures& device) {
  engine::Log::Info(fmt::format("System Info: shaderLevel={} vram={} cpus={}", device.ShaderLevel,
                                device.GraphicsMemory, device.Processors));
  int score = device.ShaderLevel < 10   ? 1000
              : device.ShaderLevel < 20 ? 1300
              : device.ShaderLevel < 30 ? 2000
                                        : 3000;
  if (device.Processors >= 6) {
    score *= 3;
  } else if (device.Processors >= 3) {
    score *= 2;
  }
  if (device.GraphicsMemory >= 512) {
    score *= 2;
  } else if (device.GraphicsMemory <= 128) {
    score /= 2;
  }

  // Larger screens need more. At 1920x1080 need is (2073600 + 120000) * 0.00003, about 65.8, so
  // High takes a score above about 6580 and Medium one above about 1974. Shader level 30 with 4
  // processors and 256 MB scores 3000 * 2 = 6000 and gets Medium; 8 processors make it 9000 and
  // High. The product is formed in float, so a large screen can't overflow an int.
  float need = (static_cast<float>(device.Width) * static_cast<float>(device.Height) + 120000) * 0.00003f;
  auto points = static_cast<float>(score);
  QualityLevel level = need * 100 < points  ? QualityLevel::High
                       : need * 30 < points ? QualityLevel::Medium
                                            : QualityLevel::Low;
  engine::Log::Info(fmt::format("Auto detect quality: {}x{} need {} has {} = {} level", device.Width,
                                device.Height, need, score, engine::EnumName(level)));
  SetLevel(level);
}

float QualityAdaptive::UpdateCumulativeAverageFPS(float newFPS) {
  ++numberOfDataPoints;
  // Moves the mean without keeping a sum: after a frame at 60, one at 30 shifts it by (30 - 60) /
  // 2 to 45. The count is raised first, so the divisor is at least 1.
  currentAverageFps += (newFPS - currentAverageFps) / static_cast<float>(numberOfDataPoints);
  return currentAverageFps;
}

void QualityAdaptive::OnStart() {
  StartRoutine(Adapt());
}

void QualityAdaptive::OnUpdate() {
  // A frame in which no time passed has no rate and would divide by zero.
  if (engine::Time::Delta() > 0) UpdateCumulativeAverageFPS(1 / engine::Time::Delta());
}

engine::Routine QualityAdaptive::Adapt() {
  QualityManager& quality = QualityManager::Instance();
  while (true) {
    co_await engine::Seconds(TimeIntervalToAdaptQualitySettings);
    engine::Log::Info(
        fmt::format("Current Average Framerate is: {} stability={}", currentAverageFps, stability));
    // A low rate at Low or a high rate at High leaves no level to move to, so it counts as stable
    // below.
    if (currentAverageFps < LowerFPSThreshold && !quality.IsMinQuality()) {
      quality.DecreaseLevel();
      --stability;
      if (!lastMovementWasDown) ++flickering;
      lastMovementWasDown = true;
      engine::Log::Info(fmt::format("Reducing Quality Level, now {}", LevelName()));
      // Only a change of direction raises the count, and a first step down is one because the flag
      // starts false. Down, up, down counts 1, 2, 3 and ends here. The check sits only in the
      // lowering branch, so the routine settles on the lower level.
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
      ++stability;
    }
    // Without any change the fourth calm round ends it, after 20 seconds at the default interval.
    // Each level change costs one more calm round.
    if (stability > 3) {
      engine::Log::Info("Framerate is stable now, removing automatic adaptation.");
      break;
    }
    // Each interval is judged by its own frames, so those drawn at the previous level don't blur
    // the effect of a change.
    numberOfDataPoints = 0;
    currentAverageFps = 0;
  }
  engine::Destroy(this);
}

}  // namespace Orvo
