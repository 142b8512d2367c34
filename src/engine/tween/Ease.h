#pragma once

#include <vector>

#include "engine/describe/Describe.h"

namespace engine {

// How a value goes from 0 to 1. "Out" eases are fast at first, "In" eases at the end.
enum class Ease {
  Linear,
  InSine,
  OutSine,
  InOutSine,
  InQuad,
  OutQuad,
  InOutQuad,
  InCubic,
  OutCubic,
  InOutCubic,
  InQuart,
  OutQuart,
  InOutQuart,
  InQuint,
  OutQuint,
  InOutQuint,
  InExpo,
  OutExpo,
  InOutExpo,
  InCirc,
  OutCirc,
  InOutCirc,
  InBack,
  OutBack,
  InOutBack,
  InElastic,
  OutElastic,
  InOutElastic,
  InBounce,
  OutBounce,
  InOutBounce
};

// For tweens without an ease of their own.
inline constexpr Ease DefaultEase = Ease::OutQuad;
inline constexpr float DefaultOvershoot = 1.70158f;
// `overshoot` is how far the Back eases swing out. `t` from 0 to 1.
float Evaluate(Ease ease, float t, float overshoot = DefaultOvershoot);

// A curve through keys, as scenes store it: [[0, 0], [0.5, 1.2], [1, 1]]. Smooth between keys, level at their
// ends; before the first and after the last key the value stands. Without keys it is the smooth step 0 to 1.
struct Curve {
  std::vector<Vector2> Keys;  // by rising x

  float Evaluate(float t) const;
  DESCRIBED(Curve)
};

}  // namespace engine
