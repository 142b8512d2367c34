/*
 * Draws the shop's offers at random from boxes of weighted rows and prices them by the castle's
 * star. Draw picks among the rows that FindRows or FindOtherRows leave, then records the result in
 * _stageCounts, which enforces the limits, and in _shown, which keeps paid draws varied. SetBoxes
 * must come before drawing.
 */
#include "hexgame/Shop/ShopOffers.h"

#include <algorithm>
#include <span>

#include "engine/base/Random.h"
#include "hexgame/Config/ConfigManager.h"

namespace Tarnholm {

DESCRIBE(BuildingShopItem) {
  FIELDS(Id, Star, PoolStar, Cost, Locked);
}
DESCRIBE(BuildingShopPools) {
  FIELDS(_stageId, _boxIds, _stageCounts, _shown);
}
DESCRIBE(ShopOffers) {
  FIELDS(Pools, Items, CastleStar);
}

bool BuildingShopItem::ApplyCastleStar(int castleStar) {
  const ConfigBuilding& table = *ConfigManager::Building;
  const std::string id = engine::EnumName(Id);
  const ConfigBuildingRecord* row = table.GetByIdAndStar(id, PoolStar);
  if (!row) row = table.GetByIdAndStar(id, 1);
  // The castle lifts a building up to its maximum but doesn't push it below PoolStar: pool star 1,
  // castle 3 and maximum 2 give 2; pool star 3 and castle 1 give 3.
  int star = std::max(PoolStar, std::min(castleStar, row ? row->GetMaxStar() : PoolStar));
  row = table.GetByIdAndStar(id, star);
  if (!row) row = table.GetByIdAndStar(id, star = PoolStar);
  if (!row) return false;
  Star = star;
  Cost = row->Cost;
  return true;
}

void BuildingShopPools::SetBoxes(int stage, std::vector<std::string> boxIds) {
  if (stage == _stageId && boxIds == _boxIds) return;
  _stageId = stage;
  _boxIds = std::move(boxIds);
  ForgetCounts();
}

namespace {

int SumRates(const std::vector<const ConfigBoxShopPoolRecord*>& rows) {
  int sum = 0;
  for (const ConfigBoxShopPoolRecord* row : rows) sum += row->Rate;
  return sum;
}

}  // namespace

std::vector<const ConfigBoxShopPoolRecord*> BuildingShopPools::FindRows(int slotIndex) const {
  const auto hasCome = [this](const ConfigBoxShopPoolRecord& row) {
    const auto stars = _stageCounts.find(row.Id);
    if (stars == _stageCounts.end()) return 0;
    const auto count = stars->second.find(row.Star);
    return count == stars->second.end() ? 0 : count->second;
  };
  std::vector<const ConfigBoxShopPoolRecord*> rows;
  for (const ConfigBoxShopPoolRecord& row :
       ConfigManager::BoxShopPool->GetBoxPools(_boxIds[static_cast<size_t>(slotIndex)])) {
    // A MaxCount of zero or less means no limit. Counts are kept by kind and star, so draws at
    // star 2 don't use up the limit for star 1.
    if (row.Rate > 0 && (row.MaxCount <= 0 || hasCome(row) < row.MaxCount)) rows.push_back(&row);
  }
  return rows;
}

std::vector<const ConfigBoxShopPoolRecord*> BuildingShopPools::FindOtherRows(int slotIndex) const {
  const auto shown = _shown.find(slotIndex);
  if (shown == _shown.end()) return FindRows(slotIndex);
  auto without = [rows = FindRows(slotIndex)](std::span<const BuildingId> ids) {
    auto others = rows;
    std::erase_if(others, [ids](const auto* row) { return std::ranges::find(ids, row->Id) != ids.end(); });
    return others;
  };
  const auto unseen = without(shown->second);
  // With A and B shown and A, B, C in the box, C is left. Once C has come too, just C, the latest,
  // is excluded.
  return unseen.empty() ? without(std::span(shown->second).last(1)) : unseen;
}

std::optional<BuildingShopItem> BuildingShopPools::Draw(int slotIndex, int castleStar, bool isOther) {
  auto rows = isOther ? FindOtherRows(slotIndex) : FindRows(slotIndex);
  // If no other kind is left, a repeated one is better than an empty place.
  if (rows.empty()) rows = FindRows(slotIndex);
  if (rows.empty()) return {};
  // With rates 30, 50 and 20, a draw of 65 passes the first row, leaving 35, and stops at the
  // second.
  int drawn = engine::Random::Range(0, SumRates(rows));
  auto chosen = rows.begin();
  while (drawn >= (*chosen)->Rate) drawn -= (*chosen++)->Rate;

  const ConfigBoxShopPoolRecord& row = **chosen;
  BuildingShopItem item{.Id = row.Id, .PoolStar = std::max(1, row.Star)};
  if (!item.ApplyCastleStar(castleStar)) return {};
  // Counted under the row's star, not the lifted one, because FindRows looks it up that way.
  ++_stageCounts[row.Id][row.Star];
  if (!isOther) _shown[slotIndex].clear();
  _shown[slotIndex].push_back(row.Id);
  return item;
}

}  // namespace Tarnholm
