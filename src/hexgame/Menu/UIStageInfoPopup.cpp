/*
 * Shows a stage's enemies, first reward, name and mode, and starts its battle. The stage number
 * comes in as the popup's parameter; OnShowing stores it, Setup reads the tables by it, and the
 * start button passes it on to EnterBattle.
 */
#include "hexgame/Menu/UIStageInfoPopup.h"

#include "engine/base/Log.h"
#include "engine/time/Wait.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/PlayerData/PlayerDataManager.h"
#include "hexgame/PlayerData/PlayerProfile.h"
#include "hexgame/PlayerData/TholmUtils.h"
#include "hexgame/UI/EnterBattle.h"
#include "hexgame/UI/Icons.h"

namespace Tarnholm {

using namespace engine;

DESCRIBE(UIStageInfoEnemyItem) {
  FIELDS(_imgEnemy);
}
DESCRIBE(UIStageInfoPopup) {
  BASE(UIPopup);
  PARTS(_look);
  FIELDS(_listItemGen, _tmpStageName, _firstRewardItem, _btnPlay, _popupStaggerScaleDynamic);
  METHODS(OnBtnStartClick);
}

void UIStageInfoEnemyItem::Setup(EnemyId enemyId) {
  ShowIcon(_imgEnemy, "icon_" + EnumName(enemyId));
}

void UIStageInfoPopup::OnShowing() {
  UIPopup::OnShowing();
  // Without a parameter the former one stays, which at first means stage 1.
  if (auto* param = ParameterAs<Param>()) _param = *param;
  Setup();
  if (_popupStaggerScaleDynamic) _popupStaggerScaleDynamic->Play();
}

void UIStageInfoPopup::Setup() {
  const ConfigStageRecord* row = ConfigManager::Stage->GetStage(_param.Stage);
  if (!row) return Log::Error(fmt::format("Stage record not found: {}", _param.Stage), this);
  const std::vector<EnemyId> enemies = TholmUtils::GetListEnemyIdByStage(_param.Stage);
  // Runs alongside the items, which relies on the generator returning no more of them than asked
  // for.
  auto enemy = enemies.begin();
  for (auto* item : _listItemGen->Setup<UIStageInfoEnemyItem>(static_cast<int>(enemies.size()))) {
    item->Setup(*enemy++);
    if (_popupStaggerScaleDynamic) _popupStaggerScaleDynamic->AddTarget(item->GetRect());
  }
  const auto reward = TholmUtils::ParseStringToItemInfo(row->FirstReward);
  _firstRewardItem->Owner()->SetActive(reward.has_value());
  if (reward) _firstRewardItem->Setup(*reward);
  const int current = PlayerDataManager::Instance()->Profile()->GetCurrentStage();
  // With current stage 7, stage 7 can be played, stage 5 only if it is repeatable, and stage 8 not
  // yet.
  _btnPlay->SetActive(row->Stage == current || (row->Stage < current && row->Repeatable));
  _tmpStageName->SetText(row->StageName);
  _look.Show(row->Mode);
}

void UIStageInfoPopup::OnBtnStartClick() {
  // The popups stay open if the battle can't be entered.
  if (EnterBattle(_param.Stage)) CloseBehindCover();
}

Task<> UIStageInfoPopup::CloseBehindCover() {
  // Waits half a second so the popups vanish behind the cover and not in plain sight.
  co_await Delay(0.5f);
  Orvo::UI::UIManager::HideAllPopups(true);  // the battle's own come later
}

}  // namespace Tarnholm
