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
  float ReachOf(int slot) const { return IsInFront(slot) ? _enemyFrontReach : 1; }

private:
  int Rows() const { return std::max(_enemySpawnGridRows, 1); }
  int Cols() const { return std::max(_enemySpawnGridCols, 1); }
  int MaxSlot() const { return Rows() * Cols(); }
  bool IsInFront(int slot) const;

  float _enemySpawnAnchorX = 0;  // the grid's distance from the room's end
  int _enemySpawnGridRows = 3, _enemySpawnGridCols = 4;
  float _enemySpawnRowSpacing = 0.8f, _enemySpawnColSpacing = 0.8f;
  float _enemySpawnRowShift = 0;  // so much nearer stands every other row

  // Neighbours needn't come to stand over each other: every other one walks on a lower row, and comes nearer.
  float _enemySpawnStagger = 0;
  float _enemyFrontReach = 1;  // the part of its attack range up to which it comes
};

}  // namespace Quillora
