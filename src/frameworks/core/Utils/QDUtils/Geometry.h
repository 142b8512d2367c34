#pragma once

#include <cmath>

namespace Orvo::QDUtils {

inline bool IsEqualFloat(float a, float b, float diff = 0.01f) {
  return std::abs(a - b) < diff;
}

}  // namespace Orvo::QDUtils
