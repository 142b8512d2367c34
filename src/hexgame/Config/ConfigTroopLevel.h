#pragma once

#include "frameworks/core/ConfigSystem/ConfigDataTable.h"

namespace Tarnholm {

// What a troop's level adds, and what it takes to get there from the level below.
struct ConfigTroopLevelRecord {
  int Level = 0;
  float HpAddPercent = 0;  // fractions
  float AttackAddPercent = 0;
  int CostCoin = 0;
  int Stage = 0;  // to be reached first
  DESCRIBED(ConfigTroopLevelRecord)
};

class ConfigTroopLevel : public Orvo::ConfigDataTable<ConfigTroopLevelRecord> {
public:
  const ConfigTroopLevelRecord* GetTroopLevel(int level) const { return GetRecordByIndex("Level", level); }

protected:
  void RebuildIndex() override { RebuildIndexByField("Level"); }
};

}  // namespace Tarnholm
