/*
 * Holds the features that open at stages, found either by id through an index or by stage through
 * a pass over all rows.
 */
#pragma once

#include <vector>

#include "frameworks/core/ConfigSystem/ConfigDataTable.h"
#include "hexgame/Config/MenuIds.h"

namespace Tarnholm {

// A feature that the player is told of when it opens.
struct ConfigFeatureRewardRecord {
  std::string Id;
  int StageUnlock = 0;
  TholmFeature Feature = TholmFeature::None;
  std::string IconName;
  std::string Name;
  DESCRIBED(ConfigFeatureRewardRecord)
};

class ConfigFeatureReward : public Orvo::ConfigDataTable<ConfigFeatureRewardRecord> {
public:
  const ConfigFeatureRewardRecord* GetById(std::string_view id) const { return GetRecordByIndex("Id", id); }
  std::vector<const ConfigFeatureRewardRecord*> GetByStage(int stage) const;

protected:
  // GetById asks for this index by the same field name, so the two must change together.
  void RebuildIndex() override { RebuildIndexByField("Id"); }
};

}  // namespace Tarnholm
