#pragma once

#include <vector>

#include "engine/graphics/DrawList.h"

namespace engine {

struct RibbonPoint {
  Vector2 Position;
  float Width = 1;
  Color Tint;
};

// A band through points, with pointed corners and smooth sides; its sprite is repeated along it.
void DrawRibbon(DrawList& list, const std::vector<RibbonPoint>& points, bool closed, const Sprite* sprite,
                const Matrix& place, const Look& look);

}  // namespace engine
