/*
 * Polls the dungeon service every quarter of a second and copies the run's progress into the
 * labels, the wave bar and the leave button. OnShowing clears what an earlier run left, and
 * RefreshNow then fills _progress, which the other methods read. Leaving goes through
 * OnBtnLeaveClick, from the button or from the question that OnBackClick asks, and ends in the
 * state machine's ExitDungeon. When the run is over, ShowRunEndLoading takes the last numbers,
 * covers the screen and tells its caller how long that lasts.
 */
#include "game/Runtime/UI/Dungeon/VelmoraDungeonGameplayPopup.h"

#include "engine/base/Log.h"
#include "engine/time/Time.h"
#include "frameworks/core/Utils/Format.h"
#include "frameworks/ui/UIPopup/UIManager.h"
#include "game/Runtime/Battle/VelmoraBattleManager.h"
#include "game/Runtime/Dungeon/DungeonStateMachine.h"

namespace Quillora::UI {

using namespace engine;
using Dungeon::Core::DungeonEndReason;
using Orvo::UI::UIManager;

DESCRIBE(VelmoraDungeonGameplayPopup) {
  BASE(BattleScreen);
  FIELDS(_dungeonRuntimeService, _txtDifficulty, _waveStageProgressUI, _btnLeave);
  METHODS(OnBtnLeaveClick);
}

namespace {
constexpr double RefreshSeconds = 0.25;
constexpr float SecondsToSeeTheEnd = 1;  // who has fallen, and who rejoices

std::string DifficultyText(const DungeonRunProgress& run) {
  return Orvo::Format("Difficult {0}-{1}", run.Chapter, run.Stage);
}
}  // namespace

void VelmoraDungeonGameplayPopup::OnInit() {
  BattleScreen::OnInit();
  // Gaps are logged but don't close the screen. The methods below test each reference before they
  // use it, so the parts that are there go on working.
  if (_txtDifficulty && _waveStageProgressUI && _btnLeave && HasSlotsAndCover()) return;
  Log::Error(
      "VelmoraDungeonGameplayPopup is missing references. Assign difficulty text, wave progress UI, "
      "spell slot list panel, leave button and LoadingOverlay.",
      this);
}

void VelmoraDungeonGameplayPopup::OnShowing() {
  BattleScreen::OnShowing();
  _progress = {};
  if (!_dungeonRuntimeService) _dungeonRuntimeService = VelmoraDungeonRuntimeService::Instance();
  SetSpellListVisible(true);
  // Must come before the overlay is shown, because the overlay's text is made from the _progress
  // that this call fills.
  RefreshNow();
  if (_loadingOverlay && _dungeonRuntimeService && _dungeonRuntimeService->IsInDungeon()) {
    _loadingOverlay->Show(DifficultyText(_progress), true);
  }
}

void VelmoraDungeonGameplayPopup::OnUpdate() {
  if (Time::RealNow() >= _nextRefreshUiAt) Refresh();
}

void VelmoraDungeonGameplayPopup::RefreshNow() {
  // The next time is set here and not in OnUpdate, so a refresh asked for in between also puts off
  // the regular one.
  _nextRefreshUiAt = Time::RealNow() + RefreshSeconds;
  DungeonRunProgress now;
  const bool isRunning = _dungeonRuntimeService && _dungeonRuntimeService->TryGetActiveRunProgress(now);
  // Copied on success only. Once the service has no active run, the labels keep the last wave and
  // stage instead of falling back to zeros.
  if (isRunning) _progress = now;
  SetLeaveInteractable(isRunning);
  if (_txtDifficulty) _txtDifficulty->SetText(DifficultyText(_progress));
  if (_waveStageProgressUI) _waveStageProgressUI->SetProgress(_progress.Wave, _progress.MaxWave);
  if (_game) _slots.Refresh(*_game);
}

void VelmoraDungeonGameplayPopup::SetLeaveInteractable(bool isInteractable) {
  if (_btnLeave) _btnLeave->SetInteractable(isInteractable);
}

void VelmoraDungeonGameplayPopup::OnBtnLeaveClick() {
  // Asked again here because the run may have ended while the question from OnBackClick was still
  // open.
  if (!_dungeonRuntimeService || !_dungeonRuntimeService->IsInDungeon()) {
    return UIManager::ShowAlert("No active dungeon run.", Orvo::UI::AlertType::Normal);
  }
  if (!_dungeonRuntimeService->StateMachine()->ExitDungeon(DungeonEndReason::ManualExit)) {
    UIManager::ShowAlert("Cannot leave dungeon now.", Orvo::UI::AlertType::Error);
  }
}

bool VelmoraDungeonGameplayPopup::OnBackClick() {
  // The leave button is the switch for this way out too: while it is disabled, no question
  // appears. The result is true either way.
  if (!_btnLeave || !_btnLeave->IsInteractable()) return true;
  using Orvo::UI::UIMessageBox;
  UIManager::ShowMessage("Leave", "Do you want to leave the dungeon?\nYou keep your key.",
                         UIMessageBox::MessageBoxType::Yes_No,
                         {this, [this](UIMessageBox::MessageBoxAction answer) {
                            if (answer == UIMessageBox::MessageBoxAction::Accept) OnBtnLeaveClick();
                            return true;
                          }});
  return true;
}

float VelmoraDungeonGameplayPopup::ShowRunEndLoading(const VelmoraDungeonRuntimeService::RunResult& result) {
  RefreshNow();  // for the last time: he still counts as in the dungeon
  SetLeaveInteractable(false);
  _slots.End();
  // With no overlay there is nothing to wait for, and the routine below, which uses the overlay
  // unchecked, must not start.
  if (!_loadingOverlay) return 0;
  if (result.IsSuccess) {
    if (_game && _game->BattleManager()) _game->BattleManager()->Celebrate();
    _loadingOverlay->Show("Complete!", false, {}, SecondsToSeeTheEnd);
    _loadingOverlay->Celebrate("wave_clear");
  } else {
    const bool hasFallen = result.EndReason == DungeonEndReason::PlayerDefeated;
    // A defeat gets one second in which the battle can still be seen; any other failure, such as a
    // manual exit, gets none.
    _loadingOverlay->Show("You Died!", false, "You keep your key.", hasFallen ? SecondsToSeeTheEnd : 0);
    _loadingOverlay->Mourn();
    PlaySound("sfx_lose");
  }
  _loadingOverlay->Stay();
  StartRoutine(HideSpellsOnceCovered());
  return _loadingOverlay->TotalDisplayDuration();
}

// Waits until the overlay has covered the screen, so that the player doesn't see the spell list
// vanish.
Routine VelmoraDungeonGameplayPopup::HideSpellsOnceCovered() {
  co_await RealSeconds(_loadingOverlay->SecondsUntilCovered());
  SetSpellListVisible(false);
}

}  // namespace Quillora::UI
