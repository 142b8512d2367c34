#pragma once

#include <vector>

#include "engine/graphics/Renderer.h"
#include "engine/graphics/Sprite.h"

namespace engine {

// A line of even width through points, in the object's own space or in the world's.
class LineRenderer : public Renderer {
  COMPONENT(LineRenderer)
public:
  void SetPoints(std::vector<Vector2> points) { _points = std::move(points); }
  const std::vector<Vector2>& Points() const { return _points; }
  void SetWidth(float width) { _width = width; }
  void SetClosed(bool closed) { _closed = closed; }
  void SetUseWorldSpace(bool useWorldSpace) { _useWorldSpace = useWorldSpace; }

  Rect WorldBounds() const override;
  void Draw(DrawList& list) override;

private:
  std::vector<Vector2> _points;
  const Sprite* _sprite = nullptr;  // repeated along the line; none: plain
  float _width = 0.1f;
  bool _closed = false, _useWorldSpace = false;
};

}  // namespace engine
