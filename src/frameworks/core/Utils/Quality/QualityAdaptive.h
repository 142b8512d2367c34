#pragma once

#include "engine/scene/SceneObject.h"

namespace Orvo {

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
