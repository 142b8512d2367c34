#pragma once

#include <vector>

#include "game/Runtime/Dungeon/Core/IDungeonMode.h"
#include "game/Runtime/Dungeon/Rewards/RewardGrant.h"

namespace Quillora::Dungeon::Rewards {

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
