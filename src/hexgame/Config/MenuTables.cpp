/*
 * Lists the fields of the menu's records and finds the feature rewards of a stage.
 */
#include "hexgame/Config/MenuTables.h"

namespace Tarnholm {

DESCRIBE(ConfigNameAndDescriptionRecord) {
  FIELDS(Id, Name, Description);
}
DESCRIBE(ConfigFeatureRewardRecord) {
  FIELDS(Id, StageUnlock, Feature, IconName, Name);
}
DESCRIBE(ConfigSkillTreeRecord) {
  FIELDS(SkillId, SkillName);
}
DESCRIBE(ConfigSkillTreeUnlockRecord) {
  FIELDS(Index, Stage, SkillId, Value, AddValue, Cost);
}
DESCRIBE(ConfigWinstreakRecord) {
  FIELDS(WinstreakCount, Reward);
}

// Goes through all rows, as the index covers only Id. The result points at the table's rows and is
// empty for a stage without rewards.
std::vector<const ConfigFeatureRewardRecord*> ConfigFeatureReward::GetByStage(int stage) const {
  std::vector<const ConfigFeatureRewardRecord*> rewards;
  for (const ConfigFeatureRewardRecord& reward : Records()) {
    if (reward.StageUnlock == stage) rewards.push_back(&reward);
  }
  return rewards;
}

}  // namespace Tarnholm
