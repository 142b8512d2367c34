/*
 * Shows how far a radar reaches, either as a circle drawn with a line or by scaling the object of
 * a given component. Both do nothing while their reference is unset.
 */
#include "TDFramework/Radars/RadarRenderer.h"

#include <cmath>

#include "TDFramework/Radars/Radar.h"
#include "engine/graphics/LineRenderer.h"
#include "engine/graphics/SpriteRenderer.h"

namespace TD {

DESCRIBE(RadarRenderer) {}
DESCRIBE(RadarLineRenderer) {
  BASE(RadarRenderer);
  FIELDS(_lineRenderer, segments, lineWidth);
}
DESCRIBE(HealingCarRadarRenderer) {
  BASE(RadarRenderer);
  FIELDS(_healingCircleScan, _radar);
}

void RadarLineRenderer::SetRange(float radius) {
  if (!_lineRenderer) return;
  const engine::SceneObject* parent = Owner()->Parent();
  // The points are local, so the parent's scale would stretch the circle; dividing cancels it.
  // Radius 6 under scale 2 is drawn as 3. A scale of 0 leaves the radius undivided.
  float scale = parent ? parent->LocalScale().x : 1;
  _lineRenderer->SetClosed(true);
  _lineRenderer->SetUseWorldSpace(false);
  _lineRenderer->SetWidth(lineWidth);
  DrawCircle(scale != 0 ? radius / scale : radius);
}

void RadarLineRenderer::DrawCircle(float radius) {
  std::vector<engine::Vector2> points;
  for (int i = 0; i < segments; ++i) {
    // With 4 segments the angles are 0, 90, 180 and 270 degrees; the closed line joins the last to
    // the first.
    float angle = 360.0f / static_cast<float>(segments) * engine::DegreesToRadians * static_cast<float>(i);
    points.push_back({std::cos(angle) * radius, std::sin(angle) * radius});
  }
  _lineRenderer->SetPoints(std::move(points));
}

void HealingCarRadarRenderer::SetRange(float radius) {
  if (_healingCircleScan) _healingCircleScan->Owner()->SetLocalScale(radius);
}

}  // namespace TD
