#pragma once

#include "game/Runtime/Dungeon/VelmoraDungeonRuntimeService.h"
#include "game/Runtime/UI/Popups.h"
#include "game/Runtime/UI/UIGlobal/VelmoraUIGlobal.h"

namespace Quillora::UI {

// Leads the player through a run, from screen to screen: into the dungeon; at its end to his reward, which is
// paid when that window closes; back to the list; and from there to the campaign.
class VelmoraDungeonFlowCoordinator : public engine::Component {
  COMPONENT(VelmoraDungeonFlowCoordinator)
protected:
  void OnWake() override { Bind(); }
  void OnStart() override { Bind(); }
  void OnPause(bool paused) override;
  void OnQuit() override { Claim(); }

private:
  using RunResult = VelmoraDungeonRuntimeService::RunResult;

  void Bind();
  void HandleDungeonEntered();
  void HandleRunEnded(const RunResult& result);
  void HandleDungeonExited();

  engine::Routine EndRun(RunResult result);
  void TellWhatHelps(const std::string& modeId);
  void Claim();
  void HandleRewardClosed();
  void HandleListClosed();
  engine::Routine TellOfLastKey();

  engine::Ref<VelmoraDungeonRuntimeService> _dungeonRuntimeService;  // none: the scene's
  PopupName _mainGameplayPopup = PopupName::VelmoraGameplay;
  PopupName _dungeonGameplayPopup = PopupName::VelmoraDungeonGameplay;
  PopupName _dungeonListPopup = PopupName::VelmoraDungeonList;
  PopupName _dungeonRewardPopup = PopupName::VelmoraDungeonReward;
  TabBarState _dungeonTabState = TabBarState::Dungeons;
  TabBarState _mainGameplayTabState = TabBarState::MainGameplay;

  bool _isBound = false;
  engine::RoutineHandle _ending;  // of a run
};

}  // namespace Quillora::UI
