#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/describe/Describe.h"
#include "hexgame/Config/BuildingTables.h"

// What the battle's shop offers, whoever shows it.

namespace Tarnholm {

// One building on offer.
struct BuildingShopItem {
  BuildingId Id = BuildingId::Castle;
  int Star = 1;
  int PoolStar = 1;  // before the castle lifted it
  int Cost = 0;
  bool Locked = false;  // to be seen, but not to be had
  DESCRIBED(BuildingShopItem)

  // Lifts it to the castle's star as far as the building goes, and prices it. False, and nothing changed, if
  // no table has it.
  bool ApplyCastleStar(int castleStar);
};

// What the places of the shop can offer in a stage, and how often each building has been drawn in it.
class BuildingShopPools {
public:
  // A box for each place; empty: none. New boxes begin counting anew.
  void SetBoxes(int stage, std::vector<std::string> boxIds);
  void ForgetCounts() { _stageCounts.clear(); }
  // Draws an offer for a place. With `isOther` it is a kind that hasn't been there since the last free
  // refill; once all have been there, just not the present one.
  std::optional<BuildingShopItem> Draw(int slotIndex, int castleStar, bool isOther = false);
  bool CanDraw(int slotIndex) const { return !FindRows(slotIndex).empty(); }
  bool CanDrawOther(int slotIndex) const { return !FindOtherRows(slotIndex).empty(); }

private:
  std::vector<const ConfigBoxShopPoolRecord*> FindRows(int slotIndex) const;
  std::vector<const ConfigBoxShopPoolRecord*> FindOtherRows(int slotIndex) const;

  int _stageId = 0;
  std::vector<std::string> _boxIds;
  std::map<BuildingId, std::map<int, int>> _stageCounts;  // by stars
  std::map<int, std::vector<BuildingId>> _shown;          // by place, since its last free refill
  DESCRIBED(BuildingShopPools)
};

// The shop as it stands.
struct ShopOffers {
  BuildingShopPools Pools;
  std::vector<std::optional<BuildingShopItem>> Items;  // none: bought
  int CastleStar = 0;                                  // that it has, or to which it is being upgraded
  DESCRIBED(ShopOffers)
};

}  // namespace Tarnholm
