/*
 * Lists the saved fields of the player's progress and brings loaded values back into their ranges.
 * The battle position is settled first, because the unlocking of auto-craft is judged by the
 * highest chapter and stage. Running it again on its own result changes nothing, so a section in
 * good order isn't saved again on load.
 */
#include "game/Runtime/PlayerData/Model/VelmoraProfileModel.h"

#include <algorithm>

#include "game/Runtime/Data/VelmoraDefine.h"
#include "game/Runtime/PlayerData/Implement/VelmoraPlayerProfile.h"

namespace Quillora {

DESCRIBE(VelmoraProfileModel) {
  BASE(LocalBaseModel);
  FIELDS(LastChapter, LastStage, HighestChapter, HighestStage, ProbabilityLevel, ProbabilityIsUpgrading,
         ProbabilityUpgradeCompleted, ProbabilityUpgradeRemainSeconds, AutoCraftRarityFilterMask,
         AutoCraftRarityFilterInitialized, AutoCraftFeatureUnlocked, GameplayFeatureUnlockNotifiedMask,
         ProbabilityLevelRewardClaimedMask, IdleCollectionElapsedSeconds, IdlePendingTicks, IdleTimerSeconds,
         IdleClaimCooldownRemainSeconds, IdleLastUpdateUnixSeconds);
}

void VelmoraProfileModel::Normalize() {
  constexpr int furthest = 1'000'000;  // nobody gets there; one more can still be counted
  LastChapter = std::clamp(LastChapter, 1, furthest);
  LastStage = std::clamp(LastStage, 1, furthest);
  HighestChapter = std::max(HighestChapter, LastChapter);
  // The last stage counts only if it lies in the highest chapter. With last 3-4 and highest 5-2,
  // the highest remains 5-2.
  HighestStage = std::max(HighestStage, HighestChapter == LastChapter ? LastStage : 1);

  ProbabilityLevel = std::max(1, ProbabilityLevel);
  // An upgrade that still runs can't be complete as well; the running one wins.
  ProbabilityUpgradeCompleted &= !ProbabilityIsUpgrading;
  ProbabilityUpgradeRemainSeconds =
      ProbabilityIsUpgrading ? std::max(0.0f, ProbabilityUpgradeRemainSeconds) : 0;

  constexpr int all = VelmoraPlayerProfile::AUTO_CRAFT_FILTER_MAX_MASK;
  AutoCraftRarityFilterMask = std::clamp(AutoCraftRarityFilterMask, 0, all);
  // An empty mask means all only until the flag is set. After that, 0 is a choice of its own and
  // stays, so the flag must be set after this test.
  if (!AutoCraftRarityFilterInitialized && AutoCraftRarityFilterMask == 0) AutoCraftRarityFilterMask = all;
  AutoCraftRarityFilterInitialized = true;

  constexpr auto autoCraft = GameplayFeatureType::AutoCraft;
  // A negative mask has to go before its bits are read: -1 has every bit set and would pass for a
  // player who was told of everything.
  GameplayFeatureUnlockNotifiedMask = std::max(0, GameplayFeatureUnlockNotifiedMask);
  // Only ever switches the feature on. Either the notice or the progress is enough, so a lost
  // notice bit doesn't lock it again.
  AutoCraftFeatureUnlocked |=
      (GameplayFeatureUnlockNotifiedMask & VelmoraPlayerProfile::ResolveGameplayFeatureBit(autoCraft)) != 0 ||
      VelmoraDefine::GameplayFeatureUnlock.at(autoCraft).IsReachedAt(HighestChapter, HighestStage);

  IdleCollectionElapsedSeconds = std::max(0.0f, IdleCollectionElapsedSeconds);
  IdlePendingTicks = std::max(0, IdlePendingTicks);
  IdleTimerSeconds = std::max(0.0f, IdleTimerSeconds);
  IdleClaimCooldownRemainSeconds = std::max(0.0f, IdleClaimCooldownRemainSeconds);
  IdleLastUpdateUnixSeconds = std::max<int64_t>(0, IdleLastUpdateUnixSeconds);
}

}  // namespace Quillora
