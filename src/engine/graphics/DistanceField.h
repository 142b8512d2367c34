#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Math.h"

namespace engine {

// The straight piece of a closed outline; insides lie to one side of all of them.
struct OutlinePiece {
  Vector2 From, To;
};

// FreeType can draw such pictures too, but takes 250 times as long: 1.5 s for the letters of one screen.
//
// A picture that tells each texel's distance to the nearest outline: 128 on it, 255 `spread` texels inside, 0
// as far outside. The rows go downward from the top; the outline's y points up, (0, 0) at the picture's lower
// left.
std::vector<uint8_t> DrawDistances(const std::vector<OutlinePiece>& outline, int width, int height,
                                   int spread);

}  // namespace engine
