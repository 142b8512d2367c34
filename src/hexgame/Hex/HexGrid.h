#pragma once

#include <algorithm>
#include <optional>
#include <vector>

#include "hexgame/Hex/HexCoord.h"

// Tiles with what stands on them, and what can be found out about them.

namespace Tarnholm {

// One value for each tile, found without searching: a flat array over the rectangle of all coordinates that
// were ever set. Everywhere else it has the value that it was made with.
template <class T>
class HexMap {
public:
  explicit HexMap(T nothing = {}) : _nothing(nothing) {}

  T Get(HexCoord coord) const { return IsInside(coord) ? _values[Index(coord)] : _nothing; }
  void Set(HexCoord coord, T value) {
    if (!IsInside(coord)) {
      if (value == _nothing) return;
      GrowTo(coord);
    }
    _values[Index(coord)] = value;
  }
  void Clear() {
    _values.clear();
    _min = {};
    _width = _height = 0;
  }

private:
  bool IsInside(HexCoord c) const {
    return c.Q >= _min.Q && c.Q < _min.Q + _width && c.R >= _min.R && c.R < _min.R + _height;
  }
  std::size_t Index(HexCoord c) const {
    return static_cast<std::size_t>(c.R - _min.R) * static_cast<std::size_t>(_width) +
           static_cast<std::size_t>(c.Q - _min.Q);
  }
  void GrowTo(HexCoord c) {
    HexMap grown(_nothing);
    bool isEmpty = _values.empty();
    HexCoord max =
        isEmpty ? c : HexCoord{std::max(_min.Q + _width - 1, c.Q), std::max(_min.R + _height - 1, c.R)};
    grown._min = isEmpty ? c : HexCoord{std::min(_min.Q, c.Q), std::min(_min.R, c.R)};
    grown._width = max.Q - grown._min.Q + 1;
    grown._height = max.R - grown._min.R + 1;
    grown._values.assign(static_cast<std::size_t>(grown._width) * static_cast<std::size_t>(grown._height),
                         _nothing);
    for (int r = 0; r < _height; ++r) {
      auto row = _values.begin() + static_cast<std::ptrdiff_t>(r) * _width;
      std::copy(row, row + _width,
                grown._values.begin() + static_cast<std::ptrdiff_t>(grown.Index({_min.Q, _min.R + r})));
    }
    *this = std::move(grown);
  }

  T _nothing;
  std::vector<T> _values;
  HexCoord _min;
  int _width = 0, _height = 0;
};

// Whose land a tile is.
enum class HexArea { Blue, Neutral, Red };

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
