#pragma once

#include "game/Runtime/Dungeon/Rewards/RewardGrant.h"

namespace Quillora::Dungeon::Rewards {

// Gives the player what he has won.
class IRewardReceiver {
public:
  virtual ~IRewardReceiver() = default;
  virtual void GrantReward(const RewardGrant& reward) = 0;
};

}  // namespace Quillora::Dungeon::Rewards
