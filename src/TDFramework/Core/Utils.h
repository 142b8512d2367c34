#pragma once

#include "engine/base/Math.h"

namespace TD {

struct Utils {
  // The turn, in degrees, that lets something drawn to the right point along `direction`; something mirrored
  // (a negative scale) needs half a turn more.
  static float RotateToDirection(engine::Vector2 direction, float scaleX);
  static float RotateTowards(engine::Vector2 direction) { return RotateToDirection(direction, 1); }
  // A point of the arc from start (0) to end (1), `height` above the straight way at its middle.
  static engine::Vector2 CalculateParabola(engine::Vector2 start, engine::Vector2 end, float height, float t);
};

}  // namespace TD
