#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/scene/SceneObject.h"
#include "frameworks/core/Utils/DateUtils.h"
#include "game/Runtime/Data/VelmoraDefine.h"
#include "game/Runtime/Dungeon/DungeonRun.h"

namespace Quillora {

class VelmoraBattleManager;
class VelmoraPrototypeGame;

namespace Dungeon {
struct DungeonSystem;
namespace Core {
class DungeonStateMachine;
}
namespace Integration {
class DebugCombatSystem;
}
namespace Persistence {
class PlayerDataDungeonProgressStore;
}
}  // namespace Dungeon

// Where a run stands; all numbers count from 1.
struct DungeonRunProgress {
  int Chapter = 1;
  int Stage = 1;
  int Wave = 1;
  int MaxWave = 1;
};

// The screens' way to the dungeons: which there are, what they cost and pay, and everything that a player
// does there. A component of the game's scene.
//
// It sets itself up when it is first asked for anything; while that fails, it says so, knows no dungeons, and
// the next call tries again. Modes go by their id, in any letter case; a selected stage is an ordinal, which
// counts a mode's stages through all chapters. What can't be done answers false with a reason for the player.
class VelmoraDungeonRuntimeService : public engine::Component {
  COMPONENT(VelmoraDungeonRuntimeService)
public:
  using ModeRow = Dungeon::Config::DungeonModeRow;
  using RunResult = Dungeon::Core::DungeonRunResult;

  engine::Event<std::string_view> OnDungeonEntered, OnDungeonExited;  // with the mode's id
  engine::Event<const Dungeon::Core::DungeonRunContext&> OnRunStarted;
  engine::Event<int> OnStageChanged, OnWaveChanged;
  engine::Event<const Dungeon::Rewards::RewardGrant&> OnRewardGranted;
  engine::Event<const RunResult&> OnRunEnded;  // the player still counts as in the dungeon

  ~VelmoraDungeonRuntimeService() override;
  static VelmoraDungeonRuntimeService* Instance();  // none in scenes without dungeons
  void InitializeRuntime();
  bool IsReady() const { return _system != nullptr; }

  // The dungeons, in the table's order.
  const std::vector<ModeRow>& GetDungeonModes();
  const ModeRow* TryGetMode(std::string_view modeId);  // none for an unknown one
  // The campaign opens them. `required`: where.
  bool IsModeUnlockedByMainProgress(const ModeRow& mode, UnlockPoint& required) const;
  int GetAvailableKeysForMode(const ModeRow& mode);
  int CountKeys();  // for all dungeons that he can enter
  int GetMaxKeysPerMode();
  int GetEntryKeyCost(const ModeRow& mode);
  Orvo::DateTime GetNextKeyRefreshUtc();
  bool HasKeysForMode(const ModeRow& mode) { return GetAvailableKeysForMode(mode) >= GetEntryKeyCost(mode); }
  bool CanEnter(const ModeRow& mode);  // it is open, and he has the keys

  // Their stages; 0 for none.
  int GetLastCompletedStage(std::string_view modeId);
  int GetMaxConfigStage(std::string_view modeId);
  int GetCurrentSelectableStage(std::string_view modeId);  // the highest that may be entered
  bool TryResolveChapterStage(std::string_view modeId, int ordinalStage, int& chapter, int& stage);
  bool TryGetStageReward(std::string_view modeId, int chapter, int stage, int& gold, int& essence);

  // A run. Without a chapter the stage is an ordinal; 0 and 0 is the highest that may be entered.
  bool TryOpenDungeon(std::string_view modeId, int selectedChapter, int selectedStage,
                      std::string& failReason);
  bool IsInDungeon() const;
  bool TryGetActiveRunProgress(DungeonRunProgress& progress) const;  // false outside
  Dungeon::Core::DungeonStateMachine* StateMachine() const;          // none while it isn't ready

  // After a run: its result waits until it is claimed, and the battle until the campaign is resumed.
  bool HasPendingRunResult() const;
  bool TryClaimPendingRunRewards(RunResult& claimedResult, std::string& failReason);
  bool TryResumeMainGameplayAfterRun(std::string& failReason);  // no reason: there is nothing to resume

  // The last stage that was won, once more and without a fight.
  bool TrySweepLast(std::string_view modeId, RunResult& sweepResult, std::string& failReason);

  // For developers.
  bool TryCheatResetDungeonKeysToMax(std::string& failReason);

protected:
  void OnWake() override;
  void OnStart() override { InitializeRuntime(); }
  void OnUpdate() override;
  void OnDestroy() override;

private:
  bool EnsureReady();
  std::unique_ptr<Dungeon::DungeonSystem> BuildSystem();
  void ListenToSystem();
  void PrepareMap(const ModeRow& mode, int chapter, int stage);
  std::optional<UnlockPoint> GetMainGameplayProgress() const;
  // The mode, if the player may go there now; else none and the reason.
  const ModeRow* FindOpenMode(std::string_view modeId, std::string& failReason);
  void GiveEggs(const Dungeon::Rewards::RewardGrant& reward);
  void SaveWallet();
  void UpdateDebugCombat(float deltaTime);

  void HandleRunStarted(const Dungeon::Core::DungeonRunContext& context);
  void HandleStageChanged(int stage);
  void HandleWaveChanged(int wave);
  void HandleDungeonExited(std::string_view modeId);

  engine::Ref<VelmoraPrototypeGame> _prototypeGame;  // none: the scene's
  engine::Ref<VelmoraBattleManager> _mainBattleManager;
  int _maxKeysPerDungeonType = 2;
  bool _useMainBattleExternalMode = true;  // else _pauseMainBattleWhenDungeonRun counts
  bool _pauseMainBattleWhenDungeonRun = false;
  bool _preferSceneCombatSystem = true;  // else nobody fights: enemies fall by themselves, one by one
  std::string _fallbackDungeonEnemyUnitId = "Slime";
  float _dungeonEnemySpawnAheadDistance = 2.4f;
  bool _autoProgressDebugCombat = true;
  float _debugAutoKillIntervalSec = 0.65f;

  std::string _toldFault;
  std::unique_ptr<Dungeon::DungeonSystem> _system;
  // These are the system's.
  Dungeon::Persistence::PlayerDataDungeonProgressStore* _progressStore = nullptr;
  Dungeon::Integration::DebugCombatSystem* _debugCombatSystem = nullptr;  // none in a real battle
  float _debugAutoKillElapsedSec = 0;
  std::string _activeRunModeId;
  DungeonRunProgress _activeRun;
};

}  // namespace Quillora
