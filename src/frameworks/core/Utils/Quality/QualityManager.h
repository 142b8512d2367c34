#pragma once

#include "engine/base/Event.h"
#include "engine/describe/Describe.h"
#include "frameworks/core/Utils/Singleton.h"

namespace Orvo {

enum class QualityLevel { Low, Medium, High };
DESCRIBED_ENUM(QualityLevel)

// How much the pictures may cost on this device. Nothing in the games costs enough to ask yet; what does
// shall follow the switches and listen for changes.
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

}  // namespace Orvo
