#pragma once

#include <algorithm>
#include <array>
#include <cstdint>
#include <cstdlib>
#include <functional>
#include <string>
#include <vector>

#include "engine/describe/Describe.h"

namespace Tarnholm {

// The address of a tile: its column and row along two axes that lie 60 degrees apart.
struct HexCoord {
  int Q = 0, R = 0;
  DESCRIBED(HexCoord)

  constexpr HexCoord() = default;
  constexpr HexCoord(int q, int r) : Q(q), R(r) {}

  // Three axes whose sum is always 0.
  constexpr int X() const { return Q; }
  constexpr int Y() const { return -Q - R; }
  constexpr int Z() const { return R; }

  constexpr HexCoord operator+(HexCoord o) const { return {Q + o.Q, R + o.R}; }
  constexpr HexCoord operator-(HexCoord o) const { return {Q - o.Q, R - o.R}; }
  constexpr bool operator==(const HexCoord&) const = default;
  static constexpr HexCoord Scale(HexCoord a, int k) { return {a.Q * k, a.R * k}; }

  // The six steps to a neighbour. Whoever goes through neighbours does so in this order.
  static const std::array<HexCoord, 6> Directions;
  static constexpr HexCoord Direction(int dirIndex);  // any number, counted round and round
  constexpr HexCoord Neighbor(int dirIndex) const { return *this + Direction(dirIndex); }
  constexpr std::array<HexCoord, 6> GetNeighbors() const {
    return {Neighbor(0), Neighbor(1), Neighbor(2), Neighbor(3), Neighbor(4), Neighbor(5)};
  }
  bool IsIn(const std::vector<HexCoord>& coords) const {
    return std::find(coords.begin(), coords.end(), *this) != coords.end();
  }
  // In steps from tile to tile.
  int DistanceTo(HexCoord other) const;

  int32_t GetHashCode() const {
    return static_cast<int32_t>(static_cast<uint32_t>(Q) * 397u ^ static_cast<uint32_t>(R));
  }
  std::string ToString() const;  // Hex(Q=2, R=-1)
};

inline constexpr std::array<HexCoord, 6> HexCoord::Directions{
    HexCoord{1, 0}, HexCoord{1, -1}, HexCoord{0, -1}, HexCoord{-1, 0}, HexCoord{-1, 1}, HexCoord{0, 1}};

constexpr HexCoord HexCoord::Direction(int dirIndex) {
  int index = dirIndex % 6;
  return Directions[static_cast<std::size_t>(index < 0 ? index + 6 : index)];
}

}  // namespace Tarnholm

template <>
struct std::hash<Tarnholm::HexCoord> {
  std::size_t operator()(const Tarnholm::HexCoord& coord) const {
    return static_cast<std::size_t>(static_cast<uint32_t>(coord.GetHashCode()));
  }
};

namespace Tarnholm {

enum class HexOrientation { PointyTop, FlatTop };

// Where tiles lie in the world.
class HexLayout {
public:
  HexLayout(HexOrientation orientation, float hexSize, engine::Vector2 origin);

  HexOrientation Orientation() const { return _orientation; }
  float HexSize() const { return _hexSize; }          // from a tile's centre to its corners
  engine::Vector2 Origin() const { return _origin; }  // the centre of tile (0, 0)
  engine::Vector2 HalfTile() const;                   // half the width and height of one tile

  engine::Vector2 HexToWorld(HexCoord hex) const;            // the tile's centre
  HexCoord WorldToHex(engine::Vector2 worldPosition) const;  // the tile under a point

private:
  HexOrientation _orientation;
  float _hexSize;
  engine::Vector2 _origin;
};

}  // namespace Tarnholm
