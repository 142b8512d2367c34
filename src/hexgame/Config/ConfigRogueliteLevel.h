#pragma once

#include "frameworks/core/ConfigSystem/ConfigDataTable.h"

namespace Tarnholm {

struct ConfigRogueliteLevelRecord {
  int Level = 0;
  int Exp = 0;  // all that it takes to reach it
  DESCRIBED(ConfigRogueliteLevelRecord)
};

// The perk levels of a battle: 1, 2, 3... by rising experience.
class ConfigRogueliteLevel : public Orvo::ConfigDataTable<ConfigRogueliteLevelRecord> {
public:
  const ConfigRogueliteLevelRecord* GetLevel(int level) const { return GetRecordByIndex("Level", level); }
  int GetLevelByExp(int exp) const;

protected:
  void RebuildIndex() override { RebuildIndexByField("Level"); }
};

}  // namespace Tarnholm
