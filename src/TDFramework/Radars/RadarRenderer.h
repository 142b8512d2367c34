#pragma once

#include "engine/scene/SceneObject.h"

namespace TD {

// Shows a radar's range.
class RadarRenderer : public engine::Component {
  COMPONENT(RadarRenderer)
public:
  virtual void SetRange(float radius) {}
  virtual void Visible(bool isVisible) { Owner()->SetActive(isVisible); }
};

}  // namespace TD
