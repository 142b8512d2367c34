/*
 * Turns slot numbers into places near a room's right end, growing leftwards by column and
 * downwards by row.
 */
#include "game/Runtime/Battle/Stage/EnemySpawnGrid.h"

#include <algorithm>

#include "game/Runtime/Config/SpawnSlots.h"

namespace Quillora {

DESCRIBE(EnemySpawnGrid) {
  FIELDS(_enemySpawnAnchorX, _enemySpawnAnchorY, _enemySpawnGridRows, _enemySpawnGridCols,
         _enemySpawnRowSpacing, _enemySpawnColSpacing, _enemySpawnRowShift);
}

std::vector<int> EnemySpawnGrid::ParseSpawnSlots(std::string_view text) const {
  return Quillora::ParseSpawnSlots(text, MaxSlot());
}

engine::Vector2 EnemySpawnGrid::ResolveEnemySpawnPosition(int slot, float roomEndX, float laneY) const {
  engine::Vector2 place(roomEndX + _enemySpawnAnchorX, laneY + _enemySpawnAnchorY);
  if (slot <= 0) return place;
  // Slots beyond the grid share the last one: in a grid of 12, slot 20 counts as 12.
  int index = std::min(slot, MaxSlot()) - 1;
  auto row = static_cast<float>(index / Cols()), col = static_cast<float>(index % Cols());
  float rowSpacing = _enemySpawnRowSpacing > 0 ? _enemySpawnRowSpacing : 0.8f;
  float colSpacing = _enemySpawnColSpacing > 0 ? _enemySpawnColSpacing : 0.8f;
  place.x -= colSpacing * col + (index / Cols() % 2 == 1 ? _enemySpawnRowShift : 0);
  // Centres the rows on the anchor. With 3 rows, 4 columns and spacings of 0.8, slot 6 has row 1
  // and column 1: 0.8 to the left, height unchanged.
  place.y += rowSpacing * (static_cast<float>(Rows() - 1) / 2 - row);
  return place;
}

}  // namespace Quillora
