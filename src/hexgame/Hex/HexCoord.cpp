/*
 * Measures distances between hexagonal tiles and converts between tiles and world positions. A
 * tile stores two axes, Q and R; the third follows from their sum being 0. HexLayout holds
 * orientation, size and origin, and its two conversions are inverses of each other, so a change to
 * the factors of one needs the matching change in the other.
 */
#include "hexgame/Hex/HexCoord.h"

#include <fmt/format.h>

namespace Tarnholm {

DESCRIBE(HexCoord) {
  FIELDS(Q, R);
}

namespace {

constexpr float Sqrt3 = 1.7320508f, HalfSqrt3 = 0.8660254f, ThirdSqrt3 = 0.57735026f;
constexpr float OneThird = 0.33333334f, TwoThirds = 0.6666667f;

// Rounds all three axes and corrects the one that was furthest off, so that their sum stays 0.
HexCoord FractionalAxialRound(float q, float r) {
  // The third axis is needed only to find out which rounding went furthest off. If it is this one,
  // q and r stay as rounded. For q = 0.4 and r = 0.3, s is -0.7; q is furthest off and becomes 1 -
  // 0 = 1.
  float s = -q - r;
  auto rq = static_cast<float>(engine::RoundEven(q));
  auto rs = static_cast<float>(engine::RoundEven(s));
  auto rr = static_cast<float>(engine::RoundEven(r));
  float dq = std::abs(rq - q), ds = std::abs(rs - s), dr = std::abs(rr - r);
  if (dq > ds && dq > dr) {
    rq = -rs - rr;
  } else if (ds <= dr) {
    rr = -rq - rs;
  }
  return {engine::ToInt32(rq), engine::ToInt32(rr)};
}

}  // namespace

// The largest of the three axes is the number of steps: from (0, 0) to (2, 1) the third axis
// differs by 3, so the distance is 3.
int HexCoord::DistanceTo(HexCoord other) const {
  HexCoord way = *this - other;
  return std::max({std::abs(way.X()), std::abs(way.Y()), std::abs(way.Z())});
}

std::string HexCoord::ToString() const {
  return fmt::format("Hex(Q={}, R={})", Q, R);
}

// The lower limit keeps WorldToHex from dividing by zero when the size given is zero or negative.
HexLayout::HexLayout(HexOrientation orientation, float hexSize, engine::Vector2 origin)
    : _orientation(orientation), _hexSize(std::max(hexSize, 0.0001f)), _origin(origin) {}

engine::Vector2 HexLayout::HalfTile() const {
  float side = _hexSize * Sqrt3 * 0.5f;
  return _orientation == HexOrientation::PointyTop ? engine::Vector2{side, _hexSize}
                                                   : engine::Vector2{_hexSize, side};
}

// Gives the tile's centre. With pointy tops, size 2 and origin 0, tile (1, 2) lies at about (6.93,
// 6).
engine::Vector2 HexLayout::HexToWorld(HexCoord hex) const {
  auto q = static_cast<float>(hex.Q), r = static_cast<float>(hex.R);
  if (_orientation == HexOrientation::PointyTop) {
    return {_origin.x + (Sqrt3 * q + HalfSqrt3 * r) * _hexSize, 1.5f * r * _hexSize + _origin.y};
  }
  return {_origin.x + 1.5f * q * _hexSize, (HalfSqrt3 * q + Sqrt3 * r) * _hexSize + _origin.y};
}

// Takes off the origin first, then gets fractional axes that are rounded to the tile: (6.93, 6)
// from the example above leads back to (1, 2).
HexCoord HexLayout::WorldToHex(engine::Vector2 worldPosition) const {
  engine::Vector2 p = worldPosition - _origin;
  if (_orientation == HexOrientation::PointyTop) {
    return FractionalAxialRound((ThirdSqrt3 * p.x - OneThird * p.y) / _hexSize, TwoThirds * p.y / _hexSize);
  }
  return FractionalAxialRound(TwoThirds * p.x / _hexSize, (ThirdSqrt3 * p.y - OneThird * p.x) / _hexSize);
}

}  // namespace Tarnholm
