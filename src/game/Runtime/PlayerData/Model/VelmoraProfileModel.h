#pragma once

#include "frameworks/core/LocalPlayerData/Models/LocalBaseModel.h"

namespace Quillora {

// How far the player has come in the main game. Saved under "QL_Profile".
struct VelmoraProfileModel : Orvo::LocalBaseModel {
  int LastChapter = 1;  // the battle begins here again
  int LastStage = 1;
  int HighestChapter = 1;
  int HighestStage = 1;  // within the highest chapter

  int ProbabilityLevel = 1;
  bool ProbabilityIsUpgrading = false;
  bool ProbabilityUpgradeCompleted = false;  // and not yet applied
  float ProbabilityUpgradeRemainSeconds = 0;

  int AutoCraftRarityFilterMask = 0;              // bit r - 1: auto-craft keeps spells of rarity r
  bool AutoCraftRarityFilterInitialized = false;  // before that, the mask means all
  bool AutoCraftFeatureUnlocked = false;
  int GameplayFeatureUnlockNotifiedMask = 0;  // bit f - 1: the player was told of feature f
  int ProbabilityLevelRewardClaimedMask = 0;  // bit L: the reward of probability level L was given

  float IdleCollectionElapsedSeconds = 0;  // collected and not yet claimed
  int IdlePendingTicks = 0;                // the same as older versions wrote it: periods of 5 seconds
  float IdleTimerSeconds = 0;              // and the rest
  float IdleClaimCooldownRemainSeconds = 0;
  int64_t IdleLastUpdateUnixSeconds = 0;  // of the last save, whatever it was for
  DESCRIBED(VelmoraProfileModel)

  void Normalize();
};

}  // namespace Quillora
