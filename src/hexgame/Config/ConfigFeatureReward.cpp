/*
 * Describes the record of an opening feature and collects, in table order, the records whose stage
 * is exactly the one asked for.
 */
#include "hexgame/Config/ConfigFeatureReward.h"

namespace Tarnholm {

DESCRIBE(ConfigFeatureRewardRecord) {
  FIELDS(Id, StageUnlock, Feature, IconName, Name);
}

std::vector<const ConfigFeatureRewardRecord*> ConfigFeatureReward::GetByStage(int stage) const {
  std::vector<const ConfigFeatureRewardRecord*> rewards;
  for (const ConfigFeatureRewardRecord& reward : Records()) {
    if (reward.StageUnlock == stage) rewards.push_back(&reward);
  }
  return rewards;
}

}  // namespace Tarnholm
