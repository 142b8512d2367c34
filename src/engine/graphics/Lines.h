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

// The fading path that its object leaves behind.
class TrailRenderer : public Renderer {
  COMPONENT(TrailRenderer)
public:
  bool Emitting() const { return _emitting; }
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
