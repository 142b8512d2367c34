#pragma once

#include <algorithm>
#include <cmath>

namespace engine {

// Turns everything down while it is too loud together, so that nothing is cut off.
class Limiter {
public:
  void Process(float* samples, int count) {
    float peak = 0;
    for (int i = 0; i < count; ++i) peak = std::max(peak, std::abs(samples[i]));
    const float goal = peak > Loudest ? Loudest / peak : 1;
    const float speed = goal < _gain ? Down : Up;
    for (int i = 0; i < count; ++i) {
      _gain += (goal - _gain) * speed;
      samples[i] = std::clamp(samples[i] * _gain, -1.0f, 1.0f);
    }
  }

private:
  static constexpr float Loudest = 0.98f;
  static constexpr float Down = 0.05f, Up = 0.00005f;  // each sample: within 1 ms, within some 200 ms
  float _gain = 1;
};

}  // namespace engine
