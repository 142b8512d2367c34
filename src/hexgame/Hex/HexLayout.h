#pragma once

#include "hexgame/Hex/HexCoord.h"

namespace Tarnholm {

enum class HexOrientation { PointyTop, FlatTop };
DESCRIBED_ENUM(HexOrientation)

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
