#pragma once

#include "frameworks/ui/UIPopup/UIPopup.h"
#include "game/Runtime/Dungeon/VelmoraDungeonRuntimeService.h"
#include "game/Runtime/UI/CommonControls.h"
#include "game/Runtime/UI/Gameplay/GameplayStatus.h"
#include "game/Runtime/UI/Gameplay/UISpellSlots.h"
#include "game/Runtime/UI/Gameplay/VelmoraGameplayPopup.h"

namespace Quillora::UI {

// The screen over the battle while a run is played, "VelmoraDungeonGameplay".
class VelmoraDungeonGameplayPopup : public Orvo::UI::UIPopup {
  COMPONENT(VelmoraDungeonGameplayPopup)
public:
  void OnBtnLeaveClick();

  // Tells how the run has ended; there is nothing more to be done here. Returns for how many seconds it does
  // so.
  float ShowRunEndLoading(const VelmoraDungeonRuntimeService::RunResult& result);

protected:
  void OnInit() override;
  void OnShowing() override;
  void OnHidden() override;
  void OnLateUpdate() override;

private:
  void MarkStale() { _nextRefreshUiAt = 0; }
  void Refresh();

  engine::Ref<VelmoraPrototypeGame> _game;  // none: the scene's, both
  engine::Ref<VelmoraDungeonRuntimeService> _dungeonRuntimeService;
  engine::Ref<engine::Label> _txtDifficulty;
  engine::Ref<VelmoraWaveMilestoneProgressUI> _waveStageProgressUI;
  GameplaySlots _slots;
  engine::Ref<engine::Button> _btnLeave;
  engine::Ref<VelmoraGameplayLoadingOverlay> _loadingOverlay;
  engine::Ref<UIFloatingTextManager> _healFloatingTextManager;

  DungeonRunProgress _progress;  // as last seen: it stays when the run is over
  double _nextRefreshUiAt = 0;
};

}  // namespace Quillora::UI
