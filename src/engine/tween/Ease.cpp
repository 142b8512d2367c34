/*
 * Maps progress from 0 to 1 onto eased values. Evaluate splits an Ease into a shape and a
 * direction, and derives the way out and the two-way form from In by mirroring. Curves run a
 * smooth step between neighbouring keys instead.
 */
#include "engine/tween/Ease.h"

#include <cmath>

namespace engine {

DESCRIBE(Curve) {
  FIELDS(Keys);
}

namespace {

// The shapes are written for the way in; the way out is the same one backwards.
enum class Shape { Sine, Quad, Cubic, Quart, Quint, Expo, Circ, Back, Elastic, Bounce };

float Bounce(float t) {
  // Falls and three rebounds, as parabolas that touch the ground.
  constexpr float Steepness = 7.5625f, Width = 2.75f;
  constexpr struct {
    float End, Middle, Height;
  } Falls[] = {{1, 0, 0}, {2, 1.5f, 0.75f}, {2.5f, 2.25f, 0.9375f}, {Width, 2.625f, 0.984375f}};
  t = 1 - t;
  for (auto fall : Falls) {
    // At t = 0.5 the second fall applies: x is 0.5 - 1.5 / 2.75, about -0.045, and the result 1 -
    // (0.0156 + 0.75) = 0.234.
    if (t < fall.End / Width || fall.End == Width) {
      float x = t - fall.Middle / Width;
      return 1 - (Steepness * x * x + fall.Height);
    }
  }
  return 0;
}

float In(Shape shape, float t, float overshoot) {
  switch (shape) {
    case Shape::Sine:
      return 1 - std::cos(t * Pi / 2);
    case Shape::Quad:
      return t * t;
    case Shape::Cubic:
      return t * t * t;
    case Shape::Quart:
      return t * t * t * t;
    case Shape::Quint:
      return t * t * t * t * t;
    case Shape::Expo:
      return std::exp2(10 * (t - 1));
    case Shape::Circ:
      return 1 - std::sqrt(1 - t * t);
    case Shape::Back:
      return t * t * ((overshoot + 1) * t - overshoot);
    case Shape::Elastic:
      return -std::exp2(10 * (t - 1)) * std::sin((t - 1.075f) * 2 * Pi / 0.3f);
    case Shape::Bounce:
      return Bounce(t);
  }
  return t;
}

}  // namespace

float Evaluate(Ease ease, float t, float overshoot) {
  if (ease == Ease::Linear) return t;
  // Written this way round so that NaN gives 0 too.
  if (!(t > 0)) return 0;
  if (t >= 1) return 1;
  // Both enums must keep the same order, three eases to a shape: OutQuad is 5, so index 4 gives
  // shape 1, Quad, and remainder 1, the way out.
  int index = static_cast<int>(ease) - 1;
  auto shape = static_cast<Shape>(index / 3);
  switch (index % 3) {
    case 0:
      return In(shape, t, overshoot);
    case 1:
      return 1 - In(shape, 1 - t, overshoot);
    default:
      break;
  }
  if (shape == Shape::Back) overshoot *= 1.525f;  // as far out as one way alone, on half the height
  return t < 0.5f ? In(shape, 2 * t, overshoot) / 2 : 1 - In(shape, 2 - 2 * t, overshoot) / 2;
}

float Curve::Evaluate(float t) const {
  auto smooth = [](float part) { return part * part * (3 - 2 * part); };
  if (Keys.empty()) return smooth(Clamp01(t));
  if (!(t > Keys.front().x)) return Keys.front().y;
  for (size_t i = 1; i < Keys.size(); ++i) {
    if (t >= Keys[i].x) continue;
    // Never divides by zero: t lies at or after the previous key and before this one, so their x
    // differ.
    float part = (t - Keys[i - 1].x) / (Keys[i].x - Keys[i - 1].x);
    return Lerp(Keys[i - 1].y, Keys[i].y, smooth(part));
  }
  return Keys.back().y;
}

}  // namespace engine
