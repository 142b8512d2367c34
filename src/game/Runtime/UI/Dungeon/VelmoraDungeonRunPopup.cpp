/*
 * Carries the windows that end a run, from showing the result to telling the opener that they were
 * closed. The base takes the result from the parameter, asks the derived window whether its
 * references are complete and only then lets it show the result. On hiding, it calls the
 * parameter's OnClosed once. The reward window fills in amounts and eggs; both it and the fail
 * window build on this base.
 */
#include "game/Runtime/UI/Dungeon/VelmoraDungeonRunPopup.h"

#include <algorithm>
#include <utility>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "game/Runtime/Data/VelmoraUtils.h"
#include "game/Runtime/Dungeon/RewardCalculator.h"
#include "game/Runtime/UI/CommonControls.h"

namespace Quillora::UI {

using namespace engine;
using Dungeon::Rewards::RewardCalculator;
using Dungeon::Rewards::RewardGrant;

DESCRIBE(VelmoraDungeonRunPopup) {
  BASE(UIPopup);
}
DESCRIBE(VelmoraDungeonRewardPopup) {
  BASE(VelmoraDungeonRunPopup);
  FIELDS(_hammerRewardRoot, _txtHammerGoldAmount, _txtHammerEssenceAmount, _bossRushRewardRoot,
         _imgBossRushEggLeftIcon, _imgBossRushEggRightIcon);
}
DESCRIBE(VelmoraDungeonFailPopup) {
  BASE(VelmoraDungeonRunPopup);
}

void VelmoraDungeonRunPopup::OnShowing() {
  UIPopup::OnShowing();
  auto* param = ParameterAs<VelmoraDungeonRunPopupParam>();
  // Without a parameter there is neither a result to show nor a callback to run.
  if (!param) return Hide(true);
  if (HasReferences()) return ShowResult(param->RunResult);
  // Takes the name from the actual type, so the log names the derived window and not this base.
  Log::Error(std::string(GetType().ShortName()) + " is missing UI references.", this);
  Hide(true);
}

void VelmoraDungeonRunPopup::OnHidden() {
  UIPopup::OnHidden();
  // Also when it was hidden before it had appeared.
  auto* param = ParameterAs<VelmoraDungeonRunPopupParam>();
  // Emptied before the call, so that a second hiding, perhaps caused by the callback itself, can't
  // report the same closing twice.
  if (auto onClosed = param ? std::exchange(param->OnClosed, {}) : nullptr) onClosed();
}

bool VelmoraDungeonRewardPopup::HasReferences() const {
  return _hammerRewardRoot && _txtHammerGoldAmount && _txtHammerEssenceAmount && _bossRushRewardRoot &&
         _imgBossRushEggLeftIcon && _imgBossRushEggRightIcon;
}

void VelmoraDungeonRewardPopup::ShowResult(const Dungeon::Core::DungeonRunResult& result) {
  // A result without a mode type is judged by its mode id instead.
  const DungeonModeType type =
      DungeonModeTypeExtensions::ParseOrNone(IsBlank(result.ModeType) ? result.ModeId : result.ModeType);
  // Eggs among the rewards are enough for the egg panel, even if the mode isn't boss rush. Boss
  // rush shows it even when no egg was won.
  const bool hasEggs = type == DungeonModeType::BossRush ||
                       std::any_of(result.Rewards.begin(), result.Rewards.end(),
                                   [](const RewardGrant& reward) { return reward.IsEgg(); });
  // At most one panel is visible. With an unknown mode and no eggs, both are hidden.
  _hammerRewardRoot->SetActive(!hasEggs && type != DungeonModeType::None);
  _bossRushRewardRoot->SetActive(hasEggs);
  auto amountOf = [&result](const char* itemId) {
    double amount = 0;
    // Adds up all entries of the item, so gold of 200 and 50 counts as 250; none gives 0.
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
    // Limited before the cast, as a negative amount would turn into a huge count. An entry of 5
    // eggs adds 2 pictures.
    eggs.insert(eggs.end(), static_cast<size_t>(std::clamp(reward.Amount, 0, 2)),
                CommonIcons::Egg(reward.ItemId));
  }
  // Pads with null or cuts to two. With entries of 1 and 2 eggs, the first egg goes left, one of
  // the second kind goes right and the third is dropped.
  eggs.resize(2);
  ShowSprite(_imgBossRushEggLeftIcon, eggs[0]);
  ShowSprite(_imgBossRushEggRightIcon, eggs[1]);
}

}  // namespace Quillora::UI
