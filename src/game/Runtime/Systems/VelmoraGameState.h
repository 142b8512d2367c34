#pragma once

#include "game/Runtime/PlayerData/Implement/VelmoraPlayerProfile.h"
#include "game/Runtime/Systems/CurrencyWallet.h"
#include "game/Runtime/Systems/IdleRewardSystem.h"
#include "game/Runtime/Systems/VelmoraInventorySystem.h"
#include "game/Runtime/Systems/VelmoraPendingCrafts.h"
#include "game/Runtime/Systems/VelmoraProbabilitySystem.h"

namespace Quillora {

// All that the player has and has reached, but for pets, dungeons and his place in the campaign.
struct VelmoraGameState {
  CurrencyWallet Wallet;
  VelmoraInventorySystem Inventory;
  VelmoraProbabilitySystem Probability;
  IdleRewardSystem IdleReward;
  VelmoraPendingCrafts PendingCrafts;

  bool AutoCraftFeatureUnlocked = false;
  int AutoCraftRarityFilterMask = VelmoraPlayerProfile::AUTO_CRAFT_FILTER_MAX_MASK;
  int GameplayFeatureUnlockNotifiedMask = 0;
  int ProbabilityLevelRewardClaimedMask = 0;
};

}  // namespace Quillora
