#include "hexgame/Hex/HexCoord.h"

#include <fmt/format.h>

#include <algorithm>

namespace Tarnholm {

DESCRIBE(HexCoord) {
  FIELDS(Q, R);
}

int HexCoord::DistanceTo(HexCoord other) const {
  HexCoord way = *this - other;
  return std::max({std::abs(way.X()), std::abs(way.Y()), std::abs(way.Z())});
}

std::string HexCoord::ToString() const {
  return fmt::format("Hex(Q={}, R={})", Q, R);
}

}  // namespace Tarnholm
