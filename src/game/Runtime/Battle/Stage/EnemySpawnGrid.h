#pragma once

#include <string_view>
#include <vector>

#include "engine/describe/Describe.h"

namespace Quillora {

// The places at a room's end where enemies appear. They are numbered row by row, from the upper right to the
// left:
//
//   4  3  2  1
//   8  7  6  5   <- the lane
//  12 11 10  9
class EnemySpawnGrid {
  DESCRIBED(EnemySpawnGrid)
public:
  // "1;5;9": each once, kept within the grid. Anything but numbers is left out.
  std::vector<int> ParseSpawnSlots(std::string_view text) const;
  // Slot 0: on the lane, at the end.
  engine::Vector2 ResolveEnemySpawnPosition(int slot, float roomEndX, float laneY) const;
  // Rows count from the upper one. Slot 0 is in that of the lane.
  int MaxSlot() const { return Rows() * Cols(); }
  int Rows() const { return std::max(_enemySpawnGridRows, 1); }
  int RowOf(int slot) const { return slot > 0 ? (std::min(slot, MaxSlot()) - 1) / Cols() : Rows() / 2; }

private:
  int Cols() const { return std::max(_enemySpawnGridCols, 1); }
  float _enemySpawnAnchorX = 0;  // the grid's distance from the room's end
  float _enemySpawnAnchorY = 0;  // and from the lane
  int _enemySpawnGridRows = 3, _enemySpawnGridCols = 4;
  float _enemySpawnRowSpacing = 0.8f, _enemySpawnColSpacing = 0.8f;
  float _enemySpawnRowShift = 0;  // so much nearer stands every other row
};

}  // namespace Quillora
