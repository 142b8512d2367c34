/*
 * Shows one dungeon at a chosen stage and starts a fight or a sweep there. OnShowing takes the
 * mode and the wished stage from the parameter, and SelectStage and the one-second timer both lead
 * to Refresh, which reads everything anew from the service. _selectedStage counts through all
 * chapters and is turned into chapter and stage just for display and for looking up the reward.
 * Entering hides this window and the list a frame later, while a sweep leaves it open beneath the
 * reward window.
 */
#include "game/Runtime/UI/Dungeon/VelmoraDungeonInfoPopup.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/time/Time.h"
#include "engine/time/Wait.h"
#include "frameworks/core/Utils/Format.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "game/Runtime/Data/VelmoraUtils.h"
#include "game/Runtime/UI/CommonControls.h"
#include "game/Runtime/UI/Dungeon/VelmoraDungeonRunPopup.h"
#include "game/Runtime/UI/Dungeon/VelmoraEggProbabilityInfoPopup.h"
#include "game/Runtime/UI/Popups.h"

namespace Quillora::UI {

using namespace engine;
using Orvo::UI::UIManager;
using Orvo::UI::VisibilityState;

DESCRIBE(VelmoraDungeonInfoPopup) {
  BASE(UIPopup);
  FIELDS(_imgBanner, _txtDungeonName, _txtDifficulty, _btnStageBack, _btnStageNext, _imgKeyIcon, _txtKeyCount,
         _btnEnter, _btnSweepLast, _hammerRewardRoot, _txtHammerGoldAmount, _txtHammerEssenceAmount,
         _bossRushRewardRoot, _dungeonListPopup, _dungeonRewardPopup, _eggProbabilityInfoPopup,
         _dungeonRuntimeService);
  METHODS(OnBtnStageBackClick, OnBtnStageNextClick, OnBtnEnterClick, OnBtnSweepLastClick,
          OnBtnBossRushProbabilityInfoClick);
}

// Names only what Refresh uses unchecked. The sweep button and the reward fields are missing here
// because they are tested where they are used.
bool VelmoraDungeonInfoPopup::HasReferences() const {
  return _imgBanner && _txtDungeonName && _txtDifficulty && _btnStageBack && _btnStageNext && _imgKeyIcon &&
         _txtKeyCount && _btnEnter;
}

void VelmoraDungeonInfoPopup::OnInit() {
  UIPopup::OnInit();
  if (!HasReferences()) Log::Error("VelmoraDungeonInfoPopup is missing UI references.", this);
}

void VelmoraDungeonInfoPopup::OnShowing() {
  UIPopup::OnShowing();
  if (!_dungeonRuntimeService) _dungeonRuntimeService = VelmoraDungeonRuntimeService::Instance();
  // The caller may pass the full parameter or just the mode's id as a string. With a string
  // PreferredStage stays 0, which selects the highest open stage.
  VelmoraDungeonInfoPopupParam param;
  if (auto* given = ParameterAs<VelmoraDungeonInfoPopupParam>()) param = *given;
  if (auto* modeId = ParameterAs<std::string>()) param.ModeId = *modeId;
  // Refresh uses the service and the labels without a check, so the window closes before it could
  // get that far.
  if (!HasReferences() || !_dungeonRuntimeService || IsBlank(param.ModeId)) return Hide(true);
  _modeId = Trim(param.ModeId);
  const int highest = _dungeonRuntimeService->GetCurrentSelectableStage(_modeId);
  // The wished stage isn't checked here, since Refresh limits it: with 8 stages open, a wish for
  // 12 shows stage 8.
  SelectStage(param.PreferredStage > 0 ? param.PreferredStage : highest);
}

void VelmoraDungeonInfoPopup::OnUpdate() {
  // Waits for Shown, so the timer doesn't run while the window is appearing or closing, nor after
  // OnShowing has given up.
  if (VisibilityState() == VisibilityState::Shown && Time::RealNow() >= _nextRefreshUiAt) Refresh();
}

void VelmoraDungeonInfoPopup::SelectStage(int ordinalStage) {
  _selectedStage = ordinalStage;
  Refresh();
}

void VelmoraDungeonInfoPopup::Refresh() {
  _nextRefreshUiAt = Time::RealNow() + 1;
  const auto* mode = _dungeonRuntimeService->TryGetMode(_modeId);
  if (!mode) {
    // Without the mode there is nothing to enter or sweep, so both ways are closed and the
    // remaining controls stay as they were. The next try comes after a second, as the time is
    // already set.
    _btnEnter->SetInteractable(false);
    if (_btnSweepLast) _btnSweepLast->SetInteractable(false);
    return;
  }
  // At least 1, because std::clamp needs an upper bound that isn't below the lower one. This also
  // keeps the stage valid when the back or next button steps too far.
  const int highest = std::max(_dungeonRuntimeService->GetCurrentSelectableStage(_modeId), 1);
  _selectedStage = std::clamp(_selectedStage, 1, highest);
  int chapter, stage;
  _dungeonRuntimeService->TryResolveChapterStage(_modeId, _selectedStage, chapter, stage);
  _txtDungeonName->SetText(mode->Name.empty() ? mode->ModeType : mode->Name);
  ShowSprite(_imgBanner, CommonIcons::DungeonBanner(mode->ModeType));
  _txtDifficulty->SetText(Orvo::Format("{0}-{1}", chapter, stage));
  // The arrows disappear at the ends: with 3 stages open, stage 1 has just the next button, stage
  // 2 has both and stage 3 just the back button.
  _btnStageBack->Owner()->SetActive(_selectedStage > 1);
  _btnStageNext->Owner()->SetActive(_selectedStage < highest);
  ShowReward(*mode, chapter, stage);

  ShowSprite(_imgKeyIcon, CommonIcons::DungeonKey(mode->ModeType));
  _txtKeyCount->SetText(Orvo::Format("{0}/{1}", _dungeonRuntimeService->GetAvailableKeysForMode(*mode),
                                     _dungeonRuntimeService->GetMaxKeysPerMode()));
  const bool hasKeys = _dungeonRuntimeService->HasKeysForMode(*mode);
  _btnEnter->SetInteractable(hasKeys);
  ShowSweep(hasKeys);
}

// A sweep repeats the last stage that was won, not the one shown above.
void VelmoraDungeonInfoPopup::ShowSweep(bool hasKeys) {
  if (!_btnSweepLast) return;
  const int won = _dungeonRuntimeService->GetLastCompletedStage(_modeId);
  // Needs a key and an earlier win; 0 means that no stage of this mode has been won yet.
  _btnSweepLast->SetInteractable(hasKeys && won > 0);
  // Where he has won already, a battle brings him no more than that.
  const bool isWon = _selectedStage <= won;
  // Exactly one of the two is the main button. If stage 5 was the last one won, stages 1 to 5
  // favour the sweep and stage 6 favours the fight.
  SetMain(_btnSweepLast, isWon);
  SetMain(_btnEnter, !isWon);
  int chapter, stage;
  _dungeonRuntimeService->TryResolveChapterStage(_modeId, won, chapter, stage);
  if (auto* text = _btnSweepLast->GetComponentInChildren<Label>())
    text->SetText(won > 0 ? Orvo::Format("Sweep {0}-{1}", chapter, stage) : "Win once\nto sweep");
}

void VelmoraDungeonInfoPopup::ShowReward(const VelmoraDungeonRuntimeService::ModeRow& mode, int chapter,
                                         int stage) {
  // Boss rush shows the egg panel, and other known modes show gold and essence. A type that can't
  // be parsed gives None and hides both panels.
  const DungeonModeType type = DungeonModeTypeExtensions::ParseOrNone(mode.ModeType);
  const bool paysEggs = type == DungeonModeType::BossRush;
  if (_hammerRewardRoot) _hammerRewardRoot->SetActive(!paysEggs && type != DungeonModeType::None);
  if (_bossRushRewardRoot) _bossRushRewardRoot->SetActive(paysEggs);
  int gold, essence;
  _dungeonRuntimeService->TryGetStageReward(mode.ModeType, chapter, stage, gold, essence);
  if (_txtHammerGoldAmount) _txtHammerGoldAmount->SetText(VelmoraUtils::FormatNumber(gold));
  if (_txtHammerEssenceAmount) _txtHammerEssenceAmount->SetText(VelmoraUtils::FormatNumber(essence));
}

void VelmoraDungeonInfoPopup::ShowFailure(const std::string& reason) {
  UIManager::ShowAlert(reason, Orvo::UI::AlertType::Error);
}

void VelmoraDungeonInfoPopup::OnBtnEnterClick() {
  std::string reason;
  // On failure the window stays open with the service's reason in an alert, and MakeRoom isn't
  // reached.
  if (!_dungeonRuntimeService->TryOpenDungeon(_modeId, 0, _selectedStage, reason)) return ShowFailure(reason);
  MakeRoom();
}

// The run's screen comes with the next frame. Until then these two hide that the battle has changed already.
// A quick player gets here while the list is still appearing, or this one is closing.
Task<> VelmoraDungeonInfoPopup::MakeRoom() {
  co_await NextFrame();
  HideNow();
  // The list need not be there, as this window can also be opened from elsewhere.
  if (UIPopup* list = FindPopup(_dungeonListPopup)) list->HideNow();
}

void VelmoraDungeonInfoPopup::OnBtnSweepLastClick() {
  std::string reason;
  VelmoraDungeonRunPopupParam reward;
  if (!_dungeonRuntimeService->TrySweepLast(_modeId, reward.RunResult, reason)) return ShowFailure(reason);
  // The sweep may have changed the keys, so the counter and buttons are renewed at once instead of
  // up to a second later.
  Refresh();
  ShowPopup(_dungeonRewardPopup, std::move(reward));
}

void VelmoraDungeonInfoPopup::OnBtnBossRushProbabilityInfoClick() {
  ShowPopup(_eggProbabilityInfoPopup, VelmoraEggProbabilityInfoPopupParam{_modeId});
}

}  // namespace Quillora::UI
