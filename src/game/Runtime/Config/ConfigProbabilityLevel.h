#pragma once

#include <vector>

#include "frameworks/core/ConfigSystem/ConfigDataTable.h"
#include "game/Runtime/Data/VelmoraEnums.h"

namespace Quillora {

struct ConfigProbabilityLevelRecord {
  int Level = 0;
  int64_t UpgradeGoldCost = 0;  // to start the upgrade to the next level
  float UpgradeSeconds = 0;
  int SpeedUpGemCost = 0;     // to finish the whole upgrade at once; 0 is free
  std::string RarityWeights;  // "70;25;5": for rarity 1, 2, 3...
  int AutoCraftBatchCount = 1;
  std::string RewardSpellId;  // given once when the level is reached; may be blank
  int RewardLevel = 0;
  DESCRIBED(ConfigProbabilityLevelRecord)

  bool HasReward() const;
  std::string GetRewardSpellId() const;  // empty for none
  int GetRewardLevel() const;
  // The weight of rarity k + 1 at place k. What is no whole number weighs 0.
  const std::vector<int>& ParseWeights() const;
  float ChanceOf(VelmoraRarity rarity) const;  // in percent

private:
  mutable std::vector<int> _cachedWeights;
  mutable std::string _cachedWeightsSource;
};

// The levels of the spell book: the higher, the better the crafts.
class ConfigProbabilityLevel : public Orvo::ConfigDataTable<ConfigProbabilityLevelRecord> {
public:
  const ConfigProbabilityLevelRecord* Get(int level) const;
  int GetMaxLevel() const;  // at least 1

protected:
  void RebuildIndex() override;
};

}  // namespace Quillora
