/*
 * Describes the spell book levels, cleans up their reward fields, and turns the RarityWeights text
 * into numbers, from which ChanceOf works out percentages.
 */
#include "game/Runtime/Config/ConfigProbabilityLevel.h"

#include <algorithm>

#include "engine/base/Text.h"

namespace Quillora {

DESCRIBE(ConfigProbabilityLevelRecord) {
  FIELDS(Level, UpgradeGoldCost, UpgradeSeconds, SpeedUpGemCost, RarityWeights, AutoCraftBatchCount,
         RewardSpellId, RewardLevel);
}

bool ConfigProbabilityLevelRecord::HasReward() const {
  return !engine::IsBlank(RewardSpellId);
}

std::string ConfigProbabilityLevelRecord::GetRewardSpellId() const {
  return std::string(engine::Trim(RewardSpellId));
}

// A reward level left at 0 or below counts as 1.
int ConfigProbabilityLevelRecord::GetRewardLevel() const {
  return std::max(1, RewardLevel);
}

const std::vector<int>& ConfigProbabilityLevelRecord::ParseWeights() const {
  static const std::vector<int> none;
  if (RarityWeights.empty()) return none;
  if (_cachedWeightsSource != RarityWeights) {
    _cachedWeights.clear();
    for (std::string_view part : engine::Split(RarityWeights, ';')) {
      // A part that can't be read still takes its place, since the place tells the rarity:
      // "70;x;5" gives 70, 0, 5.
      _cachedWeights.push_back(engine::ParseInt(part).value_or(0));
    }
    _cachedWeightsSource = RarityWeights;
  }
  return _cachedWeights;
}

void ConfigProbabilityLevel::RebuildIndex() {
  RebuildIndexByField("Level");
}

float ConfigProbabilityLevelRecord::ChanceOf(VelmoraRarity rarity) const {
  const std::vector<int>& weights = ParseWeights();
  double total = 0;
  for (int weight : weights) total += std::max(weight, 0);
  // Rarity 1 is at place 0. A rarity of 0 wraps around to a huge index, which the size check below
  // turns away.
  const auto index = static_cast<size_t>(rarity) - 1;
  // Without a positive weight there is nothing to divide by, so the chance is 0. Otherwise "3;1"
  // gives rarity 1 a chance of 3 * 100 / 4 = 75.
  if (total < 1 || index >= weights.size()) return 0;
  return static_cast<float>(std::max(weights[index], 0) * 100.0 / total);
}

const ConfigProbabilityLevelRecord* ConfigProbabilityLevel::Get(int level) const {
  return GetRecordByIndex("Level", level);
}

int ConfigProbabilityLevel::GetMaxLevel() const {
  // Starting from 1 keeps the result valid for an empty table.
  int highest = 1;
  for (const ConfigProbabilityLevelRecord& record : Records()) highest = std::max(highest, record.Level);
  return highest;
}

}  // namespace Quillora
