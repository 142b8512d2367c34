#pragma once

#include "engine/scene/SceneObject.h"

namespace Orvo::UI {

// The part of the world that a camera may show.
class ScreenBounding : public engine::Component {
  COMPONENT(ScreenBounding)
public:
  engine::Vector2 roomSize;
  engine::Vector3 Min, Max;  // its corners in the world

  void CalcMinMax();

protected:
  void OnEnable() override { CalcMinMax(); }
  void OnStart() override { CalcMinMax(); }
};

}  // namespace Orvo::UI
