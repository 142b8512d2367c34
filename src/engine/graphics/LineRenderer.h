#pragma once

#include <vector>

#include "engine/graphics/DrawList.h"
#include "engine/graphics/Renderer.h"
#include "engine/graphics/Sprite.h"

// Bands and lines through points, and the trails that things leave.

namespace engine {

struct RibbonPoint {
  Vector2 Position;
  float Width = 1;
  Color Tint;
};

// A band through points, with pointed corners and smooth sides; its sprite is repeated along it.
void DrawRibbon(DrawList& list, const std::vector<RibbonPoint>& points, bool closed, const Sprite* sprite,
                const Matrix& place, const Look& look);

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

// The fading path that its object leaves behind.
class TrailRenderer : public Renderer {
  COMPONENT(TrailRenderer)
public:
  void SetEmitting(bool emitting) { _emitting = emitting; }
  void Clear() { _points.clear(); }  // after a jump

  Rect WorldBounds() const override;
  void Draw(DrawList& list) override;

protected:
  void OnEnable() override;
  void OnLateUpdate() override;

private:
  struct Point {
    Vector2 Place;
    double Time;
  };
  float _time = 0.3f, _startWidth = 0.2f, _endWidth = 0, _minDistance = 0.05f;
  Color _startColor, _endColor{1, 1, 1, 0};
  bool _emitting = true;
  std::vector<Point> _points;
};

}  // namespace engine
