/*
 * Lends the campaign's battle to one dungeon run at a time and takes it back in two steps.
 * Entering pauses the campaign and starts the run; the manager's end event then puts the battle on
 * hold, until TryResumeMainGameplayAfterRun hands it back. The flags for being inside and for
 * awaiting the return change only along this path.
 */
#include "game/Runtime/Dungeon/DungeonStateMachine.h"

#include <utility>

#include "engine/base/Text.h"
#include "game/Runtime/Dungeon/DungeonSystem.h"

namespace Quillora::Dungeon::Core {

DungeonStateMachine::DungeonStateMachine(DungeonManager& dungeonManager,
                                         Integration::IMainBattleController& mainBattleController)
    : OnRunStarted(dungeonManager.OnRunStarted),
      OnStageChanged(dungeonManager.OnStageChanged),
      OnWaveChanged(dungeonManager.OnWaveChanged),
      OnRewardGranted(dungeonManager.OnRewardGranted),
      _dungeonManager(dungeonManager),
      _mainBattleController(mainBattleController),
      _mainBattleHoldController(
          dynamic_cast<Integration::IMainBattleHoldController*>(&mainBattleController)) {
  _dungeonManager.OnRunEnded.Add(this, &DungeonStateMachine::HandleRunEnded);
}

void DungeonStateMachine::SetHoldState(bool isHeld) {
  if (_mainBattleHoldController) _mainBattleHoldController->SetHoldState(isHeld);
}

bool DungeonStateMachine::EnterDungeon(std::string_view modeId, int selectedChapter, int selectedStage) {
  _lastEnterFailReason.clear();
  if (_isInDungeon) return engine::Refuse(_lastEnterFailReason, "Already in a dungeon.");
  if (engine::IsBlank(modeId)) return engine::Refuse(_lastEnterFailReason, "Mode id is empty.");

  // Comes before Pause, since a controller may keep both in one switch, where lifting the hold
  // afterwards would undo the pause.
  SetHoldState(false);
  _mainBattleController.Pause();
  // Chapter 0 with stage 12 means the twelfth stage of all, chapter 2 with stage 3 the third one
  // within chapter 2.
  const bool isStarted = selectedChapter <= 0
                             ? _dungeonManager.StartDungeon(modeId, selectedStage)
                             : _dungeonManager.StartDungeon(modeId, selectedChapter, selectedStage);
  if (!isStarted) {
    _lastEnterFailReason = _dungeonManager.LastStartFailureReason();
    _mainBattleController.Resume();
    return false;
  }

  _isInDungeon = true;
  _isAwaitingMainGameplayResume = false;
  _activeModeId = modeId;
  _pendingExitModeId.clear();
  OnDungeonEntered(modeId);
  return true;
}

// Changes no state here; that is left to HandleRunEnded, which also covers runs that end by
// themselves.
bool DungeonStateMachine::ExitDungeon(DungeonEndReason endReason) {
  return _isInDungeon && _dungeonManager.EndDungeon(endReason);
}

void DungeonStateMachine::HandleRunEnded(const DungeonRunResult& result) {
  // Raised before the flags change, so a listener that tries to resume the campaign from here is
  // refused.
  OnRunEnded(result);
  _pendingExitModeId = std::exchange(_activeModeId, {});
  _isInDungeon = false;
  _isAwaitingMainGameplayResume = true;
  SetHoldState(true);
}

bool DungeonStateMachine::TryResumeMainGameplayAfterRun(std::string& failReason) {
  failReason.clear();
  if (_isInDungeon) return engine::Refuse(failReason, "Dungeon run is still active.");
  if (!std::exchange(_isAwaitingMainGameplayResume, false)) return false;
  // Moved into a local, as a listener of OnDungeonExited may enter the next dungeon, which clears
  // the member while the id is still being read.
  const std::string modeId = std::exchange(_pendingExitModeId, {});
  _mainBattleController.Resume();
  SetHoldState(false);
  OnDungeonExited(modeId);
  return true;
}

}  // namespace Quillora::Dungeon::Core
