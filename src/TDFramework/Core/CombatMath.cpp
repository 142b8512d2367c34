/*
 * Angles and arcs for pictures and shots, and a sum over the described fields of a record, which
 * needs no code per record type.
 */
#include "TDFramework/Core/CombatMath.h"

namespace TD {

using engine::Kind;

float Utils::RotateToDirection(engine::Vector2 direction, float scaleX) {
  float angle = std::atan2(direction.y, direction.x) / engine::DegreesToRadians;
  return scaleX < 0 ? angle + 180 : angle;
}

engine::Vector2 Utils::CalculateParabola(engine::Vector2 start, engine::Vector2 end, float height, float t) {
  engine::Vector2 point = engine::Lerp(start, end, engine::Clamp01(t));
  // The bracket is 0 at both ends and 1 in the middle; at t = 0.25 it is 1 - 4 * 0.0625 = 0.75 of
  // the height.
  point.y += height * (1 - 4 * (t - 0.5f) * (t - 0.5f));
  return point;
}

void AddFields(const engine::Type& type, void* to, const void* from, int sign) {
  for (const engine::Field& field : type.Fields) {
    const engine::Type& fieldType = field.GetType();
    void* sum = field.In(to);
    const void* value = field.In(from);
    switch (fieldType.What) {
      case Kind::Int32:
        *static_cast<int32_t*>(sum) += sign * *static_cast<const int32_t*>(value);
        break;
      case Kind::Float:
        *static_cast<float*>(sum) += static_cast<float>(sign) * *static_cast<const float*>(value);
        break;
      case Kind::Double:
        *static_cast<double*>(sum) += sign * *static_cast<const double*>(value);
        break;
      // Other kinds, such as texts or nested records, keep what `to` already has.
      default:
        break;
    }
  }
}

}  // namespace TD
