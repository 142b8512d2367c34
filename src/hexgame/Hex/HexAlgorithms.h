#pragma once

#include <vector>

#include "hexgame/Hex/HexCoord.h"

namespace Tarnholm {

// Sets of tiles around and between others. Whether a board has them is another question.
class HexAlgorithms {
public:
  static std::vector<HexCoord> GetRing(HexCoord center, int radius);        // exactly that far away
  static std::vector<HexCoord> GetSpiral(HexCoord center, int radius);      // the centre, then ring by ring
  static std::vector<HexCoord> GetWithinRange(HexCoord center, int range);  // column by column
  static std::vector<HexCoord> GetLine(HexCoord a, HexCoord b);             // both included
};

}  // namespace Tarnholm
