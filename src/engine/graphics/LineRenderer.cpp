#include "engine/graphics/LineRenderer.h"

#include <algorithm>

#include "engine/graphics/DrawList.h"
#include "engine/graphics/Ribbon.h"

namespace engine {

DESCRIBE(LineRenderer) {
  BASE(Renderer);
  FIELDS(_points, _sprite, _width, _closed, _useWorldSpace);
}

Rect LineRenderer::WorldBounds() const {
  if (_points.empty()) return {};
  Vector2 low = _points[0], high = low;
  for (Vector2 point : _points) {
    low = {std::min(low.x, point.x), std::min(low.y, point.y)};
    high = {std::max(high.x, point.x), std::max(high.y, point.y)};
  }
  Rect rect{low.x - _width / 2, low.y - _width / 2, high.x - low.x + _width, high.y - low.y + _width};
  return _useWorldSpace ? rect : BoundsOf(rect, Owner()->LocalToWorld());
}

void LineRenderer::Draw(DrawList& list) {
  static auto& ribbon = *new std::vector<RibbonPoint>;
  ribbon.clear();
  for (Vector2 point : _points) ribbon.push_back({point, _width, {}});
  DrawRibbon(list, ribbon, _closed, _sprite, _useWorldSpace ? Matrix() : Owner()->LocalToWorld(), _look);
}

}  // namespace engine
