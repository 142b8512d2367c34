/*
 * Draws buildings for the shop's slots by weight, within limits per stage. SetBoxes has to name a
 * box for each slot before Draw is called, as Draw looks up the slot's box by index.
 */
#include "hexgame/Shop/BuildingShopPools.h"

#include <algorithm>

#include "engine/base/Random.h"
#include "hexgame/Config/ConfigBoxShopPool.h"
#include "hexgame/Config/ConfigBuilding.h"
#include "hexgame/Config/ConfigManager.h"

namespace Tarnholm {

bool BuildingShopItem::ApplyCastleStar(int castleStar) {
  const ConfigBuilding& table = *ConfigManager::Building;
  const std::string id = engine::EnumName(Id);
  const ConfigBuildingRecord* row = table.GetByIdAndStar(id, PoolStar);
  if (!row) row = table.GetByIdAndStar(id, 1);
  // The castle raises the star up to the building's highest but never lowers it: pool star 1,
  // castle 3 and highest 2 give 2, while pool star 3 with castle 1 stays 3.
  int star = std::max(PoolStar, std::min(castleStar, row ? row->GetMaxStar() : PoolStar));
  row = table.GetByIdAndStar(id, star);
  if (!row) row = table.GetByIdAndStar(id, star = PoolStar);
  if (!row) return false;
  Star = star;
  Cost = row->Cost;
  return true;
}

void BuildingShopPools::SetBoxes(int stage, std::vector<std::string> boxIds) {
  // The same boxes in the same stage keep their counts; otherwise the limits would start anew.
  if (stage == _stageId && boxIds == _boxIds) return;
  _stageId = stage;
  _boxIds = std::move(boxIds);
  ForgetCounts();
}

std::optional<BuildingShopItem> BuildingShopPools::Draw(int slotIndex, int castleStar) {
  std::vector<const ConfigBoxShopPoolRecord*> rows;
  int total = 0;
  for (const ConfigBoxShopPoolRecord& row :
       ConfigManager::BoxShopPool->GetBoxPools(_boxIds[static_cast<size_t>(slotIndex)])) {
    // A MaxCount of 0 means no limit.
    if (row.Rate <= 0 || (row.MaxCount > 0 && _stageCounts[{row.Id, row.Star}] >= row.MaxCount)) continue;
    rows.push_back(&row);
    total += row.Rate;
  }
  if (rows.empty()) return {};
  // With rates 50, 30 and 20, a drawn 60 passes the first row, leaves 10 and takes the second.
  int drawn = engine::Random::Range(0, total);
  auto chosen = rows.begin();
  while (drawn >= (*chosen)->Rate) drawn -= (*chosen++)->Rate;

  const ConfigBoxShopPoolRecord& row = **chosen;
  BuildingShopItem item{.Id = row.Id, .PoolStar = std::max(1, row.Star)};
  if (!item.ApplyCastleStar(castleStar)) return {};
  // Counted under the table's star, not the raised one, because the limit check above looks there.
  ++_stageCounts[{row.Id, row.Star}];
  return item;
}

}  // namespace Tarnholm
