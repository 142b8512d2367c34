#include "game/Runtime/Battle/Stage/EnemySpawnGrid.h"

#include <algorithm>

#include "engine/base/Text.h"

namespace Quillora {

DESCRIBE(EnemySpawnGrid) {
  FIELDS(_enemySpawnAnchorX, _enemySpawnGridRows, _enemySpawnGridCols, _enemySpawnRowSpacing,
         _enemySpawnColSpacing, _enemySpawnRowShift);
}

std::vector<int> EnemySpawnGrid::ParseSpawnSlots(std::string_view text) const {
  constexpr std::string_view SPAWN_SLOT_SEPARATORS = ";,| ";
  std::vector<int> slots;
  while (!text.empty()) {
    size_t end = std::min(text.find_first_of(SPAWN_SLOT_SEPARATORS), text.size());
    std::optional<int> slot = engine::ParseInt(text.substr(0, end));
    text.remove_prefix(std::min(end + 1, text.size()));
    if (!slot) continue;
    slot = std::clamp(*slot, 1, MaxSlot());
    if (std::find(slots.begin(), slots.end(), *slot) == slots.end()) slots.push_back(*slot);
  }
  return slots;
}

engine::Vector2 EnemySpawnGrid::ResolveEnemySpawnPosition(int slot, float roomEndX, float laneY) const {
  engine::Vector2 place(roomEndX + _enemySpawnAnchorX, laneY);
  if (slot <= 0) return place;
  int index = std::min(slot, MaxSlot()) - 1;
  auto row = static_cast<float>(index / Cols()), col = static_cast<float>(index % Cols());
  float rowSpacing = _enemySpawnRowSpacing > 0 ? _enemySpawnRowSpacing : 0.8f;
  float colSpacing = _enemySpawnColSpacing > 0 ? _enemySpawnColSpacing : 0.8f;
  place.x -= colSpacing * col + (index / Cols() % 2 == 1 ? _enemySpawnRowShift : 0);
  place.y += rowSpacing * (static_cast<float>(Rows() - 1) / 2 - row);
  return place;
}

}  // namespace Quillora
