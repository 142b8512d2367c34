#pragma once

#include <algorithm>
#include <numeric>
#include <vector>

#include "engine/base/Random.h"
#include "game/Runtime/Dungeon/DungeonModes.h"
#include "game/Runtime/Dungeon/DungeonRun.h"

namespace Quillora::Dungeon::Rewards {

// Draws by weight, from a seed of its own, so that a run's rewards don't depend on other random numbers.
class WeightedRandom {
public:
  explicit WeightedRandom(int seed) : _random(static_cast<uint32_t>(seed)) {}

  // -1 if no weight is above 0.
  template <class Weights>
  int NextWeightedIndex(const Weights& weights) {
    auto add = [](double sum, double weight) { return sum + std::max(weight, 0.0); };
    const double total = std::accumulate(weights.begin(), weights.end(), 0.0, add);
    if (total <= 0) return -1;
    const double drawn = _random.NextDouble() * total;
    double sum = 0;
    int index = 0;
    for (auto weight : weights) {
      sum = add(sum, weight);
      if (drawn < sum) return index;
      ++index;
    }
    return index - 1;
  }

private:
  engine::RandomGenerator _random;
};

// What a success pays: the thief what the table says for his stage, the bosses two eggs, which get better the
// further the player has come there. No item comes twice in the list.
class RewardCalculator {
public:
  static constexpr const char* RewardGold = "gold";
  static constexpr const char* RewardEssence = "essence";
  static constexpr int BossRushEggRewardCount = 2;

  // The ordinal: how far the player has come, this run included; 0 for no further than this run.
  std::vector<RewardGrant> Calculate(const Core::DungeonRunContext& context, const Core::IDungeonMode& mode,
                                     int highestCompletedStageOrdinal = 0) const;
};

}  // namespace Quillora::Dungeon::Rewards
