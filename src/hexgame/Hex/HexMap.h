/*
 * Stores values by coordinate in a flat array, row after row of R, with Q running within a row.
 * Reading outside the rectangle gives the default; writing there first copies everything into a
 * larger rectangle. That rectangle never shrinks except through Clear, and it holds the gaps too:
 * (0, 0) and (100, 100) alone take 101 * 101 = 10201 values.
 */
#pragma once

#include <algorithm>
#include <vector>

#include "hexgame/Hex/HexCoord.h"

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
      // Outside, the default is what Get returns anyway, so nothing has to grow. This is why T
      // needs an operator==.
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
    // Copied row by row, since a new width or minimum changes the index of old values. If a 2 by 2
    // map at (0, 0) grows to Q -1, the value at (0, 1) moves from index 2 to 4.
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

}  // namespace Tarnholm
