#pragma once

#include "engine/describe/Describe.h"

namespace engine {

// How everything visible can be coloured: multiplied by a tint, pulled towards white, drained of colour.
struct Look {
  Color Tint;
  float Flash = 0;  // 0 to 1
  float Grey = 0;
  bool operator==(const Look&) const = default;
  DESCRIBED(Look)
};

}  // namespace engine
