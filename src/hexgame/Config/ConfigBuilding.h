#pragma once

#include "hexgame/Config/BuildingIds.h"
#include "hexgame/Config/IdStarTable.h"

namespace Tarnholm {

// A building at one star.
struct ConfigBuildingRecord {
  std::string Id;
  BuildingType Type = BuildingType::Main;
  BuildingTeam Team = BuildingTeam::Blue;
  std::string Zone;       // where it may stand: "Blue;Neutral"
  std::string Footprint;  // the cells it covers, from its own: "0_0;1_0"; empty: only that one
  int Star = 0;
  int MaxStar = 0;
  double HP = 0;
  float Cooldown = 0;  // seconds from one yield or troop to the next
  int SpawnValue = 0;  // gold or troops each time
  int BankMaxStored = 0;
  int Cost = 0;
  float BonusPercent = 0;  // of a barracks' cooldown, saved for each neighbour that counts; a fraction
  int UpgradeCost = 0;     // to this star from the one below
  float BuildTime = 0;
  float UpgradeTime = 0;
  int TroopLimitAdd = 0;
  bool GrantRogueliteChoiceOnDestroy = false;
  DESCRIBED(ConfigBuildingRecord)

  int GetMaxStar() const { return MaxStar < 2 ? 1 : MaxStar; }
};

class ConfigBuilding : public IdStarTable<ConfigBuildingRecord> {
public:
  const ConfigBuildingRecord* GetByIdAndStar(const std::string& id, int star) const { return Find(id, star); }
};

}  // namespace Tarnholm
