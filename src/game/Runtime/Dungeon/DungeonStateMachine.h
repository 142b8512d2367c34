#pragma once

#include <string>
#include <string_view>

#include "engine/base/Callback.h"
#include "game/Runtime/Dungeon/DungeonManager.h"

namespace Quillora::Dungeon::Integration {
class IMainBattleController;
class IMainBattleHoldController;
}  // namespace Quillora::Dungeon::Integration

namespace Quillora::Dungeon::Core {

// Where the player is: in the campaign, in a dungeon, or before the result of a run that has ended. It takes
// the battle from the campaign and gives it back.
class DungeonStateMachine : public engine::Object {
public:
  engine::Event<std::string_view> OnDungeonEntered;       // with the mode's id
  engine::Event<const DungeonRunResult&> OnRunEnded;      // the player still counts as in the dungeon
  engine::Event<std::string_view> OnDungeonExited;        // the campaign has its battle again
  engine::Event<const DungeonRunContext&>& OnRunStarted;  // the manager's own event
  engine::Event<int>&OnStageChanged, &OnWaveChanged;
  engine::Event<const Rewards::RewardGrant&>& OnRewardGranted;

  // Both must outlive it. The controller may be able to hold the battle as well.
  DungeonStateMachine(DungeonManager& dungeonManager,
                      Integration::IMainBattleController& mainBattleController);

  bool IsInDungeon() const { return _isInDungeon; }
  bool IsAwaitingMainGameplayResume() const { return _isAwaitingMainGameplayResume; }
  const std::string& ActiveModeId() const { return _activeModeId; }  // empty outside
  const std::string& LastEnterFailReason() const { return _lastEnterFailReason; }
  bool HasPendingRunResult() const { return _dungeonManager.HasPendingRunResult(); }
  const DungeonRunResult* PendingRunResult() const { return _dungeonManager.PendingRunResult(); }

  // Without a chapter the stage is counted through all of them.
  bool EnterDungeon(std::string_view modeId, int selectedChapter, int selectedStage);
  bool ExitDungeon(DungeonEndReason endReason);
  // False without a reason if there is nothing to resume.
  bool TryResumeMainGameplayAfterRun(std::string& failReason);
  bool TryClaimPendingRunRewards(DungeonRunResult& claimedResult, std::string& failReason) {
    return _dungeonManager.TryClaimPendingRunRewards(claimedResult, failReason);
  }
  void Tick(float deltaTime) { _dungeonManager.Tick(deltaTime); }

private:
  void SetHoldState(bool isHeld);
  void HandleRunEnded(const DungeonRunResult& result);

  DungeonManager& _dungeonManager;
  Integration::IMainBattleController& _mainBattleController;
  Integration::IMainBattleHoldController* _mainBattleHoldController;  // may be none
  bool _isInDungeon = false;
  std::string _activeModeId;
  std::string _lastEnterFailReason;
  bool _isAwaitingMainGameplayResume = false;
  std::string _pendingExitModeId;  // of the run that has ended, until the player returns
};

}  // namespace Quillora::Dungeon::Core
