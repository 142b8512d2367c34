/*
 * Records where its object has been and draws a ribbon through these places. On each late update
 * old points go and, after enough movement, a new one is added; drawing turns each point's age
 * into a width and a colour.
 */
#include "engine/graphics/TrailRenderer.h"

#include <algorithm>

#include "engine/graphics/DrawList.h"
#include "engine/graphics/Ribbon.h"
#include "engine/time/Time.h"

namespace engine {

DESCRIBE(TrailRenderer) {
  BASE(Renderer);
  FIELDS(_time, _startWidth, _endWidth, _minDistance, _startColor, _endColor, _emitting);
}

void TrailRenderer::OnEnable() {
  Renderer::OnEnable();
  // Or a line would join the place where it was switched off to the new one.
  Clear();
}

void TrailRenderer::OnLateUpdate() {
  double now = Time::Now();
  std::erase_if(_points, [&](const Point& point) { return now - point.Time > _time; });
  Vector2 here = Owner()->Position().XY();
  bool moved = _points.empty() || Vector2::Distance(_points.back().Place, here) >= _minDistance;
  if (_emitting && moved) _points.push_back({here, now});
}

Rect TrailRenderer::WorldBounds() const {
  Vector2 low = Owner()->Position().XY(), high = low;
  for (const Point& point : _points) {
    low = {std::min(low.x, point.Place.x), std::min(low.y, point.Place.y)};
    high = {std::max(high.x, point.Place.x), std::max(high.y, point.Place.y)};
  }
  float width = std::max(_startWidth, _endWidth);
  return {low.x - width / 2, low.y - width / 2, high.x - low.x + width, high.y - low.y + width};
}

void TrailRenderer::Draw(DrawList& list) {
  static auto& ribbon = *new std::vector<RibbonPoint>;
  ribbon.clear();
  auto add = [&](Vector2 place, float age) {
    ribbon.push_back({place, Lerp(_startWidth, _endWidth, age), Lerp(_startColor, _endColor, age)});
  };
  for (const Point& point : _points) {
    // With a time of 0.3, a point 0.15 old gets 0.5, halfway from start to end.
    add(point.Place, Clamp01(static_cast<float>((Time::Now() - point.Time) / std::max(_time, 1e-6f))));
  }
  // Joins the ribbon to the object between two recorded points.
  if (_emitting) add(Owner()->Position().XY(), 0);
  DrawRibbon(list, ribbon, false, nullptr, {}, _look);
}

}  // namespace engine
