/*
 * Shows the next reward for a first win, searched for in the stage table from the player's
 * progress onwards.
 */
#include "hexgame/Menu/UIGachaPopup.h"

#include "frameworks/core/Utils/Format.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/Config/ConfigStage.h"
#include "hexgame/PlayerData/PlayerDataManager.h"
#include "hexgame/PlayerData/PlayerProfile.h"
#include "hexgame/PlayerData/TholmUtils.h"

namespace Tarnholm {

DESCRIBE(UIGachaPopup) {
  BASE(UIPopup);
  FIELDS(_item, _objEmpty, _tmpDesc);
}

void UIGachaPopup::OnShowing() {
  UIPopup::OnShowing();
  std::optional<TholmItemInfo> reward;
  int stage = PlayerDataManager::Instance()->Profile()->GetCompletedStage();
  // The reward is tested before the stage is raised, so stage stays at the row that gave it. With
  // 7 completed the search begins at 8 and passes over rows that are missing or bring nothing.
  while (!reward && ++stage <= ConfigStage::MaxStage) {
    const ConfigStageRecord* row = ConfigManager::Stage->GetStage(stage);
    if (row) reward = TholmUtils::ParseStringToItemInfo(row->FirstReward);
  }
  _item->Owner()->SetActive(reward.has_value());
  _objEmpty->SetActive(!reward);
  if (reward) _item->Setup(*reward);
  _tmpDesc->SetText(reward ? Orvo::Format("Win stage {0} to open it!", stage) : "You have opened them all!");
}

}  // namespace Tarnholm
