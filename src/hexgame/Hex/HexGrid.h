#pragma once

#include <optional>
#include <vector>

#include "hexgame/Hex/HexLayout.h"
#include "hexgame/Hex/HexMap.h"

namespace Tarnholm {

// Whose land a tile is.
enum class HexArea { Blue, Neutral, Red };
DESCRIBED_ENUM(HexArea)

class HexTile {
public:
  explicit HexTile(HexCoord coord) : Coord(coord) {}

  HexCoord Coord;
  HexArea Area = HexArea::Neutral;
  bool Walkable = true;
  int Row = 0;  // from the bottom; the board counts them when it is built

  int MoveCost() const { return _moveCost; }
  void SetMoveCost(int cost) { _moveCost = cost < 1 ? 1 : cost; }

private:
  int _moveCost = 1;
};

// A set of tiles and the shapes it can be built in. Each builder begins with an empty board.
class HexGrid {
public:
  explicit HexGrid(std::optional<HexLayout> layout = {}) : _layout(layout) {}

  const HexLayout* Layout() const { return _layout ? &*_layout : nullptr; }
  // In the order of their making. Adding and removing tiles moves them.
  const std::vector<HexTile>& Tiles() const { return _tiles; }
  std::vector<HexTile>& Tiles() { return _tiles; }

  bool Contains(HexCoord coord) const { return _index.Get(coord) >= 0; }
  HexTile* TryGetTile(HexCoord coord) { return Find(*this, coord); }  // or none
  const HexTile* TryGetTile(HexCoord coord) const { return Find(*this, coord); }
  HexTile& GetOrCreateTile(HexCoord coord);
  bool RemoveTile(HexCoord coord);  // false if there was none
  void Clear();
  std::vector<HexTile*> GetNeighbors(HexCoord coord);  // those that exist

  void BuildAxialRect(int minQ, int maxQ, int minR, int maxR);
  void BuildHexagon(int radius);
  // Level rows with the widest at the bottom, every other one a tile shorter; the top row has R 0.
  void BuildRowRect(int totalRows, int maxTilesPerRow);

private:
  template <class Grid>
  static auto Find(Grid& grid, HexCoord coord) -> decltype(&grid._tiles[0]) {
    int index = grid._index.Get(coord);
    return index < 0 ? nullptr : &grid._tiles[static_cast<std::size_t>(index)];
  }

  std::optional<HexLayout> _layout;
  std::vector<HexTile> _tiles;
  HexMap<int> _index{-1};  // into the tiles
};

}  // namespace Tarnholm
