#pragma once

#include <vector>

#include "hexgame/Hex/HexGrid.h"

namespace Tarnholm {

// Finds the cheapest way between two tiles over walkable ones, each of which costs its MoveCost to enter.
class HexPathfinder {
public:
  explicit HexPathfinder(const HexGrid& grid) : _grid(grid) {}

  // From start to goal, both included; empty if there is no way.
  std::vector<HexCoord> TryFindPath(HexCoord start, HexCoord goal) const;

private:
  const HexGrid& _grid;
};

}  // namespace Tarnholm
