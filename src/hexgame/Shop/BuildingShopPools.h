#pragma once

#include <map>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "hexgame/Config/BuildingIds.h"

namespace Tarnholm {

// One building on offer.
struct BuildingShopItem {
  BuildingId Id = BuildingId::Castle;
  int Star = 1;
  int PoolStar = 1;  // before the castle lifted it
  int Cost = 0;
  bool Locked = false;  // to be seen, but not to be had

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
  std::optional<BuildingShopItem> Draw(int slotIndex, int castleStar);

private:
  int _stageId = 0;
  std::vector<std::string> _boxIds;
  std::map<std::pair<BuildingId, int>, int> _stageCounts;
};

}  // namespace Tarnholm
