#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {
class LineRenderer;
class SpriteRenderer;
}  // namespace engine

namespace TD {

class RadarScanner;

// Shows a radar's range.
class RadarRenderer : public engine::Component {
  COMPONENT(RadarRenderer)
public:
  virtual void SetRange(float radius) {}
  virtual void Visible(bool isVisible) { Owner()->SetActive(isVisible); }
};

// As a circle, `radius` world units large whatever the parent's scale.
class RadarLineRenderer : public RadarRenderer {
  COMPONENT(RadarLineRenderer)
public:
  void SetRange(float radius) override;

private:
  void DrawCircle(float radius);

  engine::Ref<engine::LineRenderer> _lineRenderer;
  int segments = 64;
  float lineWidth = 0.1f;
};

// As a sprite.
class HealingCarRadarRenderer : public RadarRenderer {
  COMPONENT(HealingCarRadarRenderer)
public:
  void SetRange(float radius) override;

private:
  engine::Ref<engine::SpriteRenderer> _healingCircleScan;
  engine::Ref<RadarScanner> _radar;
};

}  // namespace TD
