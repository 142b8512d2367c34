/*
 * Works out angles for drawn things and points on an arc.
 */
#include "TDFramework/Core/Utils.h"

namespace TD {

float Utils::RotateToDirection(engine::Vector2 direction, float scaleX) {
  float angle = std::atan2(direction.y, direction.x) / engine::DegreesToRadians;
  return scaleX < 0 ? angle + 180 : angle;
}

engine::Vector2 Utils::CalculateParabola(engine::Vector2 start, engine::Vector2 end, float height, float t) {
  engine::Vector2 point = engine::Lerp(start, end, engine::Clamp01(t));
  // At t = 0.25 this adds 1 - 4 * 0.0625 = 0.75 of the height; at 0 and 1, nothing.
  point.y += height * (1 - 4 * (t - 0.5f) * (t - 0.5f));
  return point;
}

}  // namespace TD
