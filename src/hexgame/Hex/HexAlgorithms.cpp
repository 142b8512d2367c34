/*
 * Lists hexagonal tiles in rings, spirals, filled areas and lines. The spiral is put together from
 * rings, while the line samples the straight way between two tiles and rounds each sample to a
 * tile. Nothing here knows a board, so results can lie outside one.
 */
#include "hexgame/Hex/HexAlgorithms.h"

#include <algorithm>

namespace Tarnholm {

namespace {

// The centre and rings of 6, 12, 18 and so on: range 2 gives 3 * 2 * 3 + 1 = 19. The range must
// not be negative, so callers raise it to 0 first.
std::size_t TilesWithin(int range) {
  return 3 * static_cast<std::size_t>(range) * static_cast<std::size_t>(range + 1) + 1;
}

// Rounding the axes singly can break x + y + z = 0, so the one furthest off is derived from the
// others. (0.4, 0.3, -0.7) rounds to (0, 0, -1), and x becomes 1. If y is furthest off nothing is
// done, as it is not returned.
HexCoord CubeRound(engine::Vector3 cube) {
  auto x = static_cast<float>(engine::RoundEven(cube.x));
  auto y = static_cast<float>(engine::RoundEven(cube.y));
  auto z = static_cast<float>(engine::RoundEven(cube.z));
  float dx = std::abs(x - cube.x), dy = std::abs(y - cube.y), dz = std::abs(z - cube.z);
  if (dx > dy && dx > dz) {
    x = -y - z;
  } else if (dy <= dz) {
    z = -x - y;
  }
  return {engine::ToInt32(x), engine::ToInt32(z)};
}

HexCoord CubeLerpRound(HexCoord a, HexCoord b, float t) {
  auto cube = [](HexCoord c) {
    return engine::Vector3(static_cast<float>(c.X()), static_cast<float>(c.Y()), static_cast<float>(c.Z()));
  };
  return CubeRound(engine::Lerp(cube(a), cube(b), engine::Clamp01(t)));
}

}  // namespace

// Starts at one corner and walks radius steps along each direction. This closes only if Directions
// stays in turning order and index 4 leads to the corner where the first side begins. Tiles are
// added before stepping, so the start is not repeated.
std::vector<HexCoord> HexAlgorithms::GetRing(HexCoord center, int radius) {
  if (radius <= 0) return {center};
  std::vector<HexCoord> ring;
  ring.reserve(static_cast<std::size_t>(radius) * 6);
  HexCoord current = center + HexCoord::Scale(HexCoord::Direction(4), radius);
  for (HexCoord direction : HexCoord::Directions) {
    for (int step = 0; step < radius; ++step) {
      ring.push_back(current);
      current = current + direction;
    }
  }
  return ring;
}

std::vector<HexCoord> HexAlgorithms::GetSpiral(HexCoord center, int radius) {
  std::vector<HexCoord> spiral;
  spiral.reserve(TilesWithin(std::max(radius, 0)));
  spiral.push_back(center);
  for (int k = 1; k <= radius; ++k) {
    std::vector<HexCoord> ring = GetRing(center, k);
    spiral.insert(spiral.end(), ring.begin(), ring.end());
  }
  return spiral;
}

std::vector<HexCoord> HexAlgorithms::GetWithinRange(HexCoord center, int range) {
  range = std::max(range, 0);
  std::vector<HexCoord> tiles;
  tiles.reserve(TilesWithin(range));
  for (int dq = -range; dq <= range; ++dq) {
    // These bounds also keep dq + dr within the range, which cuts the square to a hexagon: range 1
    // gives columns of 2, 3 and 2 tiles.
    for (int dr = std::max(-range, -dq - range); dr <= std::min(range, -dq + range); ++dr) {
      tiles.push_back(center + HexCoord{dq, dr});
    }
  }
  return tiles;
}

std::vector<HexCoord> HexAlgorithms::GetLine(HexCoord a, HexCoord b) {
  int steps = a.DistanceTo(b);
  std::vector<HexCoord> line;
  line.reserve(static_cast<std::size_t>(steps) + 1);
  for (int i = 0; i <= steps; ++i) {
    // If both ends are the same tile there are no steps, and 0 avoids dividing by zero.
    line.push_back(CubeLerpRound(a, b, steps == 0 ? 0 : static_cast<float>(i) / static_cast<float>(steps)));
  }
  return line;
}

}  // namespace Tarnholm
