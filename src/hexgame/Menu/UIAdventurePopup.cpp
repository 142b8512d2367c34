/*
 * Fills the screens that lead into a battle and tell what it brings: the adventure, the stage
 * window and the chest window. They read the tables and the player's profile anew at each showing,
 * so progress made in between needs no message to them. The adventure opens the other two and
 * hands its current stage to the stage window as a parameter. Both start buttons ask EnterBattle
 * first, and close things half a second later only if it agreed.
 */
#include "hexgame/Menu/UIAdventurePopup.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/time/Wait.h"
#include "engine/ui/Layout.h"
#include "frameworks/core/Utils/Format.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/Config/MenuTables.h"
#include "hexgame/PlayerData/PlayerDataManager.h"
#include "hexgame/PlayerData/PlayerSections.h"
#include "hexgame/PlayerData/StageRewards.h"
#include "hexgame/PlayerData/TholmUtils.h"
#include "hexgame/UI/BuildingInfo.h"
#include "hexgame/UI/CommonControls.h"
#include "hexgame/UI/Popups.h"

namespace Tarnholm {

using namespace engine;

DESCRIBE(StageModeLook) {
  FIELDS(_title, _ezTag, _hardTag, _hornObject, _spriteTitleNormal, _spriteTitleEasy, _spriteTitleHard);
}
DESCRIBE(UIAdventureWinstreakItem) {
  FIELDS(_bubble, _divider, _txtReward);
}
DESCRIBE(UIAdventureWinstreak) {
  FIELDS(_slider, _listItemGenerator);
}
DESCRIBE(UIAdventurePopup) {
  BASE(UIPopup);
  PARTS(_look);
  FIELDS(_winstreak, _bg, _tmpStage, _spriteNormal, _spriteEasy, _spriteHard, _gachaButton, _objChest,
         _txtChest);
  METHODS(OnBtnStartClick, OnInfoClick, OnWinstreakInfoClick, OnGachaClick);
}
DESCRIBE(UIStageInfoEnemyItem) {
  FIELDS(_imgEnemy);
}
DESCRIBE(UIStageInfoPopup) {
  BASE(UIPopup);
  PARTS(_look);
  FIELDS(_listItemGen, _tmpStageName, _firstRewardItem, _objFirstRewardWon, _winRewardItem, _news, _imgNews,
         _txtNews, _btnPlay, _popupStaggerScaleDynamic);
  METHODS(OnBtnStartClick);
}
DESCRIBE(UIGachaPopup) {
  BASE(UIPopup);
  FIELDS(_item, _objEmpty, _tmpDesc);
}

// A mode that is neither hard nor easy gets the normal ribbon and no tag. Each piece may be
// absent, as two different popups share this look.
void StageModeLook::Show(StageMode mode) const {
  const bool isEasy = mode == StageMode::Easy, isHard = mode == StageMode::Hard;
  if (_title) _title->SetSprite(isHard ? _spriteTitleHard : isEasy ? _spriteTitleEasy : _spriteTitleNormal);
  if (_ezTag) _ezTag->SetActive(isEasy);
  if (_hardTag) _hardTag->SetActive(isHard);
  if (_hornObject) _hornObject->SetActive(isHard);
}

// The streak ------------------------------------------------------------------------------------------------

void UIAdventureWinstreakItem::Setup(const ConfigWinstreakRecord& record) {
  // The divider stands between neighbours, so the last row has none. That row is known by its
  // count, which therefore has to equal the number of rows: with 5 rows, the one for 5 wins.
  _divider->SetActive(record.WinstreakCount != ConfigManager::Winstreak->Records().Count());
  _txtReward->SetText(std::to_string(record.Reward));
  // An item that is handed out again could still be enlarged from an earlier streak.
  ResetItem();
}

void UIAdventureWinstreak::Setup() {
  const auto rows = ConfigManager::Winstreak->Records();
  const int count = rows.Count();
  const auto items = _listItemGenerator->Setup<UIAdventureWinstreakItem>(count);
  for (size_t i = 0; i < items.size(); ++i) items[i]->Setup(rows[static_cast<int>(i)]);
  // A streak longer than the table counts as its last row, which keeps both the slider and the
  // index below in range. With 5 rows, 3 wins give 0.6 and the item at index 2, while 7 wins give
  // 1 and index 4. Without a win no bubble is enlarged.
  const int streak = std::clamp(PlayerDataManager::Instance()->Profile()->WinStreak(), 0, count);
  _slider->SetValue(count ? static_cast<float>(streak) / static_cast<float>(count) : 0);
  if (streak > 0) items[static_cast<size_t>(streak - 1)]->SelectItem();
}

// The screen ------------------------------------------------------------------------------------------------

void UIAdventurePopup::OnShowing() {
  UIPopup::OnShowing();
  Setup();
}

void UIAdventurePopup::Setup() {
  _currentStage = PlayerDataManager::Instance()->Profile()->GetCurrentStage();
  if (_gachaButton) _gachaButton->SetActive(_currentStage > 1);
  const StageChest chest = FindNextChest();
  _objChest->SetActive(chest.Reward.has_value());
  _txtChest->SetText(Orvo::Format("Stage {0}", chest.Stage));
  // Chest and streak don't need the stage's row, so they are filled before the check below can end
  // the method.
  ShowStreak();
  const ConfigStageRecord* row = ConfigManager::Stage->GetStage(_currentStage);
  if (!row) return Log::Error(fmt::format("Stage record not found: {}", _currentStage), this);
  _tmpStage->SetText(row->StageName);
  _look.Show(row->Mode);
  _bg->SetSprite(row->Mode == StageMode::Hard   ? _spriteHard
                 : row->Mode == StageMode::Easy ? _spriteEasy
                                                : _spriteNormal);
}

void UIAdventurePopup::OnBtnStartClick() {
  if (EnterBattle()) CloseBehindCover();
}

// The popup stays for half a second after EnterBattle agreed. Closed at once, it would be gone
// before the cover had time to come.
Task<> UIAdventurePopup::CloseBehindCover() {
  co_await Delay(0.5f);
  OnCloseClick();
}

void UIAdventurePopup::OnInfoClick() {
  ShowPopup(PopupName::StageInfo, UIStageInfoPopup::Param{_currentStage});
}

void UIAdventurePopup::OnWinstreakInfoClick() {
  ShowPopup(PopupName::WinstreakInfo);
}

void UIAdventurePopup::OnGachaClick() {
  ShowPopup(PopupName::Gacha);
}

// UIStageInfoPopup ------------------------------------------------------------------------------------------

void UIStageInfoEnemyItem::Setup(EnemyId enemyId) {
  ShowIcon(_imgEnemy, "icon_" + EnumName(enemyId));
}

// The parameter has to be taken over before Setup, which reads the stage from it. If none was
// given, the stage of the last showing stays, at first 1. The animation starts last, since Setup
// is what gives it its targets.
void UIStageInfoPopup::OnShowing() {
  UIPopup::OnShowing();
  if (auto* param = ParameterAs<Param>()) _param = *param;
  Setup();
  if (_popupStaggerScaleDynamic) _popupStaggerScaleDynamic->Play();
}

void UIStageInfoPopup::Setup() {
  const ConfigStageRecord* row = ConfigManager::Stage->GetStage(_param.Stage);
  if (!row) return Log::Error(fmt::format("Stage record not found: {}", _param.Stage), this);

  const std::vector<EnemyId> enemies = TholmUtils::GetListEnemyIdByStage(_param.Stage);
  constexpr size_t Crowd = 12;  // with larger pictures of more the window would be higher than the screen
  // 12 enemies still get cells of 200, and from 13 on they shrink to 160.
  const float cell = enemies.size() > Crowd ? 160 : 200;
  _listItemGen->GetComponent<GridLayout>()->SetCellSize({cell, cell});
  // Runs beside the items. The generator is asked for just as many as there are enemies, so both
  // end together.
  auto enemy = enemies.begin();
  for (auto* item : _listItemGen->Setup<UIStageInfoEnemyItem>(static_cast<int>(enemies.size()))) {
    item->Setup(*enemy++);
    if (_popupStaggerScaleDynamic) _popupStaggerScaleDynamic->AddTarget(item->GetRect());
  }

  ShowNews();
  auto showReward = [](UITholmItem& item, const std::optional<TholmItemInfo>& reward) {
    item.Owner()->SetActive(reward.has_value());
    if (reward) item.Setup(*reward);
  };
  showReward(*_firstRewardItem, TholmUtils::ParseFirstItemInfo(row->FirstReward));
  // A first reward that was already won stays in view and is only marked. With 7 stages completed,
  // stage 7 has the mark and stage 8 hasn't.
  _objFirstRewardWon->SetActive(PlayerDataManager::Instance()->Profile()->GetCompletedStage() >= row->Stage);
  showReward(*_winRewardItem, GetBattleReward(row->CompleteReward));

  const int current = PlayerDataManager::Instance()->Profile()->GetCurrentStage();
  // The current stage can be played in any case, an earlier one only if its row says so, a later
  // one not at all. With 8 as current, 5 depends on Repeatable and 9 has no button.
  _btnPlay->SetActive(row->Stage == current || (row->Stage < current && row->Repeatable));
  _tmpStageName->SetText(row->StageName);
  _look.Show(row->Mode);
}

void UIStageInfoPopup::ShowNews() {
  const auto news = TholmUtils::GetNewsByStage();
  const auto found = news.find(_param.Stage);
  const bool isToCome = _param.Stage > PlayerDataManager::Instance()->Profile()->GetCompletedStage();
  // The order counts: found may be read only after the check against end(). ShowBuildingOrFace
  // both sets the picture and answers whether there was one, so news without a picture stays
  // hidden.
  const bool isNew = isToCome && found != news.end() && ShowBuildingOrFace(_imgNews, found->second);
  _news->SetActive(isNew);
  if (!isNew) return;
  const std::string& id = found->second;
  const ConfigBuildingRecord* building = ConfigManager::Building->GetByIdAndStar(id, 1);
  _txtNews->SetText(Orvo::Format("New {0}: {1}\n{2}", BuildingInfo::GetKind(id), BuildingInfo::GetName(id),
                                 BuildingInfo::GetDescription(id, building)));
}

void UIStageInfoPopup::OnBtnStartClick() {
  if (EnterBattle(_param.Stage)) CloseBehindCover();
}

// Hides more than the adventure's own version does, because this window can lie on top of that
// screen, which would otherwise be left standing.
Task<> UIStageInfoPopup::CloseBehindCover() {
  co_await Delay(0.5f);
  Orvo::UI::UIManager::HideAllPopups(true);  // the battle's own come later
}

// UIGachaPopup ----------------------------------------------------------------------------------------------

void UIGachaPopup::OnShowing() {
  UIPopup::OnShowing();
  // The stage means something only together with a reward, so the text below uses it only in that
  // case.
  const auto [stage, reward] = FindNextChest();
  _item->Owner()->SetActive(reward.has_value());
  _objEmpty->SetActive(!reward);
  if (reward) _item->Setup(*reward);
  _tmpDesc->SetText(reward ? Orvo::Format("Win stage {0} to open it!", stage) : "You have opened them all!");
}

}  // namespace Tarnholm
