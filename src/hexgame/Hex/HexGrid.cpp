#include "hexgame/Hex/HexGrid.h"

#include <algorithm>
#include <cmath>

namespace Tarnholm {

DESCRIBE_ENUM(HexArea, Blue, Neutral, Red)

HexTile& HexGrid::GetOrCreateTile(HexCoord coord) {
  if (HexTile* tile = TryGetTile(coord)) return *tile;
  _index.Set(coord, static_cast<int>(_tiles.size()));
  return _tiles.emplace_back(coord);
}

bool HexGrid::RemoveTile(HexCoord coord) {
  int index = _index.Get(coord);
  if (index < 0) return false;
  _tiles.erase(_tiles.begin() + index);
  _index.Set(coord, -1);
  for (int i = index; i < static_cast<int>(_tiles.size()); ++i) {
    _index.Set(_tiles[static_cast<std::size_t>(i)].Coord, i);
  }
  return true;
}

void HexGrid::Clear() {
  _tiles.clear();
  _index.Clear();
}

std::vector<HexTile*> HexGrid::GetNeighbors(HexCoord coord) {
  std::vector<HexTile*> neighbors;
  for (HexCoord near : coord.GetNeighbors()) {
    if (HexTile* tile = TryGetTile(near)) neighbors.push_back(tile);
  }
  return neighbors;
}

void HexGrid::BuildAxialRect(int minQ, int maxQ, int minR, int maxR) {
  Clear();
  for (int q = minQ; q <= maxQ; ++q) {
    for (int r = minR; r <= maxR; ++r) GetOrCreateTile({q, r});
  }
}

void HexGrid::BuildHexagon(int radius) {
  Clear();
  radius = std::max(radius, 0);
  for (int q = -radius; q <= radius; ++q) {
    for (int r = std::max(-radius, -q - radius); r <= std::min(radius, -q + radius); ++r) {
      GetOrCreateTile({q, r});
    }
  }
}

void HexGrid::BuildRowRect(int totalRows, int maxTilesPerRow) {
  Clear();
  if (maxTilesPerRow <= 0) return;
  bool isSkewed = _layout && _layout->Orientation() == HexOrientation::PointyTop;
  for (int row = 0; row < totalRows; ++row) {
    int count = row % 2 == 0 ? maxTilesPerRow : std::max(maxTilesPerRow - 1, 1);
    int r = row - totalRows + 1;
    float left = -static_cast<float>(count - 1) / 2.0f;
    if (isSkewed) left -= static_cast<float>(r) / 2.0f;
    int firstQ = static_cast<int>(std::floor(left));
    for (int j = 0; j < count; ++j) GetOrCreateTile({firstQ + j, r});
  }
}

}  // namespace Tarnholm
