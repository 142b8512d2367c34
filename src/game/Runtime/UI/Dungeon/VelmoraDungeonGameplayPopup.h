#pragma once

#include "game/Runtime/Dungeon/VelmoraDungeonRuntimeService.h"
#include "game/Runtime/UI/Gameplay/BattleScreen.h"

namespace Quillora::UI {

// The screen over the battle while a run is played, "VelmoraDungeonGameplay".
class VelmoraDungeonGameplayPopup : public BattleScreen {
  COMPONENT(VelmoraDungeonGameplayPopup)
public:
  void OnBtnLeaveClick();
  bool OnBackClick() override;  // asks whether to leave
  void SetLeaveInteractable(bool isInteractable);
  void SetQuitButtonInteractable(bool isInteractable) { SetLeaveInteractable(isInteractable); }
  void SetSpellListVisible(bool isVisible) { _slots.SetVisible(isVisible); }

  // Covers the screen and tells how the run has ended. Returns for how many seconds.
  float ShowRunEndLoading(const VelmoraDungeonRuntimeService::RunResult& result);
  void GoDark() {
    if (_loadingOverlay) _loadingOverlay->GoDark();
  }

protected:
  void OnInit() override;
  void OnShowing() override;
  void OnUpdate() override;
  void RefreshNow() override;

private:
  engine::Routine HideSpellsOnceCovered();

  engine::Ref<VelmoraDungeonRuntimeService> _dungeonRuntimeService;  // none: the scene's
  engine::Ref<engine::Label> _txtDifficulty;
  engine::Ref<VelmoraWaveMilestoneProgressUI> _waveStageProgressUI;
  engine::Ref<engine::Button> _btnLeave;

  DungeonRunProgress _progress;  // as last seen: it stays when the run is over
  double _nextRefreshUiAt = 0;
};

}  // namespace Quillora::UI
