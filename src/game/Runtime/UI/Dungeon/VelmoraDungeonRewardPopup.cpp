/*
 * Fills the reward window from a run's result. The mode type decides which panel is visible, while
 * the amounts and egg pictures are taken from the list of rewards whichever panel that is.
 */
#include "game/Runtime/UI/Dungeon/VelmoraDungeonRewardPopup.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "game/Runtime/Data/VelmoraUtils.h"
#include "game/Runtime/Dungeon/Rewards/RewardCalculator.h"
#include "game/Runtime/UI/CommonIcons.h"

namespace Quillora::UI {

using namespace engine;
using Dungeon::Rewards::RewardCalculator;
using Dungeon::Rewards::RewardGrant;

DESCRIBE(VelmoraDungeonRewardPopup) {
  BASE(VelmoraDungeonRunPopup);
  FIELDS(_hammerRewardRoot, _txtHammerGoldAmount, _txtHammerEssenceAmount, _bossRushRewardRoot,
         _imgBossRushEggLeftIcon, _imgBossRushEggRightIcon);
}

bool VelmoraDungeonRewardPopup::HasReferences() const {
  return _hammerRewardRoot && _txtHammerGoldAmount && _txtHammerEssenceAmount && _bossRushRewardRoot &&
         _imgBossRushEggLeftIcon && _imgBossRushEggRightIcon;
}

void VelmoraDungeonRewardPopup::ShowResult(const Dungeon::Core::DungeonRunResult& result) {
  // Just these two modes have a panel; with any other type both stay hidden.
  const DungeonModeType type = DungeonModeTypeExtensions::ParseOrNone(result.ModeType);
  _hammerRewardRoot->SetActive(type == DungeonModeType::HammerThief);
  _bossRushRewardRoot->SetActive(type == DungeonModeType::BossRush);
  auto amountOf = [&result](const char* itemId) {
    double amount = 0;
    // Entries for the same item are added up, whatever the case of their ids: gold of 100 and 50
    // counts as 150. An item that isn't in the list gives 0.
    for (const RewardGrant& reward : result.Rewards) {
      if (SameIgnoringCase(reward.ItemId, itemId)) amount += reward.Amount;
    }
    return VelmoraUtils::FormatNumber(amount);
  };
  _txtHammerGoldAmount->SetText(amountOf(RewardCalculator::RewardGold));
  _txtHammerEssenceAmount->SetText(amountOf(RewardCalculator::RewardEssence));
  ShowEggs(result.Rewards);
}

void VelmoraDungeonRewardPopup::ShowEggs(const std::vector<RewardGrant>& rewards) {
  std::vector<const Sprite*> eggs;
  for (const RewardGrant& reward : rewards) {
    if (!reward.IsEgg()) continue;
    // One picture for each egg. The lower limit keeps a negative amount from becoming a huge count
    // in the cast, and 2 is enough for the two places.
    eggs.insert(eggs.end(), static_cast<size_t>(std::clamp(reward.Amount, 0, 2)),
                CommonIcons::Egg(reward.ItemId));
  }
  // Makes exactly two: further eggs are dropped, and empty places become null, so both indexes
  // below are valid.
  eggs.resize(2);
  ShowSprite(_imgBossRushEggLeftIcon, eggs[0]);
  ShowSprite(_imgBossRushEggRightIcon, eggs[1]);
}

}  // namespace Quillora::UI
