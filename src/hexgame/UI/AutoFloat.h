#pragma once

#include "engine/ui/RectTransform.h"

namespace Tarnholm {

// Lets a part of the interface hang in the air: it rises and sinks, and sways a little.
class AutoFloat : public engine::Component {
  COMPONENT(AutoFloat)
public:
  float amplitude = 10, speed = 1;
  bool useXAxis = false;  // to and fro
  bool enableRotation = true;
  float rotationAmplitude = 5;  // degrees
  float rotationSpeed = 1.2f;
  bool randomOffset = true;  // else all swing together

protected:
  void OnStart() override;
  void OnUpdate() override;

private:
  engine::Vector2 _startAnchoredPos;
  float _startRotation = 0, _offset = 0;
};

}  // namespace Tarnholm
