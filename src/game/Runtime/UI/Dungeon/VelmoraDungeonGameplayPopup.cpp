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
using Orvo::UI::VisibilityState;

DESCRIBE(VelmoraDungeonGameplayPopup) {
  BASE(UIPopup);
  PARTS(_slots);
  FIELDS(_game, _dungeonRuntimeService, _txtDifficulty, _waveStageProgressUI, _btnLeave, _loadingOverlay,
         _healFloatingTextManager);
  METHODS(OnBtnLeaveClick);
}

namespace {
constexpr double RefreshSeconds = 0.25;

std::string DifficultyText(const DungeonRunProgress& run) {
  return Orvo::Format("Difficult {0}-{1}", run.Chapter, run.Stage);
}
}  // namespace

void VelmoraDungeonGameplayPopup::OnInit() {
  UIPopup::OnInit();
  if (_txtDifficulty && _waveStageProgressUI && _slots.HasReferences() && _btnLeave && _loadingOverlay &&
      _loadingOverlay->HasValidReferences()) {
    return;
  }
  Log::Error(
      "VelmoraDungeonGameplayPopup is missing references. Assign difficulty text, wave progress UI, "
      "spell slot list panel, leave button and LoadingOverlay.",
      this);
}

void VelmoraDungeonGameplayPopup::OnShowing() {
  UIPopup::OnShowing();
  _progress = {};
  if (!_game) _game = VelmoraPrototypeGame::Instance();
  if (!_dungeonRuntimeService) _dungeonRuntimeService = VelmoraDungeonRuntimeService::Instance();
  if (_loadingOverlay) _loadingOverlay->HideImmediate();
  if (_game) {
    _game->InitializeRuntime();
    _game->OnStateChanged.Add(this, &VelmoraDungeonGameplayPopup::MarkStale);
    _slots.Begin(*_game);
    if (VelmoraBattleManager* battle = _game->BattleManager())
      battle->SetFloatingTextManager(_healFloatingTextManager);
  }
  Refresh();
  if (_loadingOverlay && _dungeonRuntimeService && _dungeonRuntimeService->IsInDungeon()) {
    _loadingOverlay->Show(DifficultyText(_progress), true);
  }
}

void VelmoraDungeonGameplayPopup::OnHidden() {
  UIPopup::OnHidden();
  _slots.End();
  if (_loadingOverlay) _loadingOverlay->HideImmediate();
  if (!_game) return;
  _game->OnStateChanged.Remove(this, &VelmoraDungeonGameplayPopup::MarkStale);
  if (VelmoraBattleManager* battle = _game->BattleManager()) battle->SetFloatingTextManager(nullptr);
}

void VelmoraDungeonGameplayPopup::OnLateUpdate() {
  if (VisibilityState() == VisibilityState::Shown && Time::RealNow() >= _nextRefreshUiAt) Refresh();
}

void VelmoraDungeonGameplayPopup::Refresh() {
  _nextRefreshUiAt = Time::RealNow() + RefreshSeconds;
  DungeonRunProgress now;
  const bool isRunning = _dungeonRuntimeService && _dungeonRuntimeService->TryGetActiveRunProgress(now);
  if (isRunning) _progress = now;
  if (_btnLeave) _btnLeave->SetInteractable(isRunning);
  if (_txtDifficulty) _txtDifficulty->SetText(DifficultyText(_progress));
  if (_waveStageProgressUI) _waveStageProgressUI->SetProgress(_progress.Wave, _progress.MaxWave);
  if (_game) _slots.Refresh(*_game);
}

void VelmoraDungeonGameplayPopup::OnBtnLeaveClick() {
  if (!_dungeonRuntimeService || !_dungeonRuntimeService->IsInDungeon()) {
    return UIManager::ShowAlert("No active dungeon run.", Orvo::UI::AlertType::Normal);
  }
  if (!_dungeonRuntimeService->StateMachine()->ExitDungeon(DungeonEndReason::ManualExit)) {
    UIManager::ShowAlert("Cannot leave dungeon now.", Orvo::UI::AlertType::Error);
  }
}

float VelmoraDungeonGameplayPopup::ShowRunEndLoading(const VelmoraDungeonRuntimeService::RunResult& result) {
  Refresh();
  if (_btnLeave) _btnLeave->SetInteractable(false);
  if (!_loadingOverlay) return 0;
  if (result.IsSuccess) {
    _loadingOverlay->Show("Complete!");
  } else {
    _loadingOverlay->Show("You Died!", false, "You keep your key.");
    PlaySound("sfx_lose");
  }
  return _loadingOverlay->TotalDisplayDuration();
}

}  // namespace Quillora::UI
