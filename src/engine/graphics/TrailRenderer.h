/*
 * A renderer that stores timed places of its object and draws them as a ribbon whose width and
 * colour change with age.
 */
#pragma once

#include <vector>

#include "engine/graphics/Renderer.h"

namespace engine {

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
  // Oldest first, as new ones go to the end; once older than _time they are dropped.
  std::vector<Point> _points;
};

}  // namespace engine
