#include "hexgame/Menu/UIAdventurePopup.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/time/Wait.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/Config/ConfigWinstreak.h"
#include "hexgame/Menu/UIStageInfoPopup.h"
#include "hexgame/PlayerData/PlayerDataManager.h"
#include "hexgame/PlayerData/PlayerProfile.h"
#include "hexgame/UI/EnterBattle.h"
#include "hexgame/UI/PopupName.h"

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
  FIELDS(_winstreak, _bg, _tmpStage, _spriteNormal, _spriteEasy, _spriteHard, _gachaButton);
  METHODS(OnBtnStartClick, OnInfoClick, OnWinstreakInfoClick, OnGachaClick);
}

void StageModeLook::Show(StageMode mode) const {
  const bool isEasy = mode == StageMode::Easy, isHard = mode == StageMode::Hard;
  if (_title) _title->SetSprite(isHard ? _spriteTitleHard : isEasy ? _spriteTitleEasy : _spriteTitleNormal);
  if (_ezTag) _ezTag->SetActive(isEasy);
  if (_hardTag) _hardTag->SetActive(isHard);
  if (_hornObject) _hornObject->SetActive(isHard);
}

// The streak ------------------------------------------------------------------------------------------------

void UIAdventureWinstreakItem::Setup(const ConfigWinstreakRecord& record) {
  _divider->SetActive(record.WinstreakCount != ConfigManager::Winstreak->Records().Count());
  _txtReward->SetText(std::to_string(record.Reward));
  ResetItem();
}

void UIAdventureWinstreak::Setup() {
  const auto rows = ConfigManager::Winstreak->Records();
  const int count = rows.Count();
  const auto items = _listItemGenerator->Setup<UIAdventureWinstreakItem>(count);
  for (size_t i = 0; i < items.size(); ++i) items[i]->Setup(rows[static_cast<int>(i)]);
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
  _winstreak->Setup();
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

}  // namespace Tarnholm
