#pragma once

#include "engine/base/Callback.h"
#include "engine/describe/Describe.h"
#include "engine/scene/SceneObject.h"
#include "frameworks/core/Utils/Singleton.h"

// How much the pictures may cost on this device.

namespace Orvo {

enum class QualityLevel { Low, Medium, High };

// How much the pictures may cost on this device. No effect is expensive enough to need it yet; one that is
// should follow these switches and listen for changes.
class QualityManager : public Singleton<QualityManager> {
public:
  bool EnableBeautify = true;    // from Medium on
  bool EnableReflection = true;  // only at High
  engine::Event<> OnQualityChanged;

  QualityLevel GetQualityLevel() const { return _level; }
  bool IsMinQuality() const { return _level == QualityLevel::Low; }
  bool IsMaxQuality() const { return _level == QualityLevel::High; }
  void SetLevel(QualityLevel level);
  void IncreaseLevel();
  void DecreaseLevel();

  struct DeviceFigures {
    int ShaderLevel, GraphicsMemory, Processors;  // memory in megabytes
    int Width, Height;                            // of the screen, in pixels
  };
  void AutoDetectQualityLevel();  // for this device
  void AutoDetectQualityLevel(const DeviceFigures& device);

private:
  QualityLevel _level = QualityLevel::High;
};

// Lowers or raises the quality every few seconds until the frame rate is right or begins to swing, then
// removes itself.
class QualityAdaptive : public engine::Component {
  COMPONENT(QualityAdaptive)
public:
  float TimeIntervalToAdaptQualitySettings = 5;  // seconds
  float LowerFPSThreshold = 25;
  float UpperFPSThreshold = 40;

  // Takes one more frame into the average, which it answers.
  float UpdateCumulativeAverageFPS(float newFPS);

protected:
  void OnStart() override;
  void OnUpdate() override;

private:
  engine::Routine Adapt();

  int numberOfDataPoints = 0;
  float currentAverageFps = 0;
  int stability = 0;
  bool lastMovementWasDown = false;
  int flickering = 0;
};

}  // namespace Orvo
