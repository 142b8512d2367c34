#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/Callback.h"
#include "engine/base/Log.h"
#include "game/Runtime/Dungeon/DungeonRun.h"

namespace Quillora::Dungeon::Integration {
class IEntryCostConsumer;
}

namespace Quillora::Dungeon::Modes {
class DungeonModeFactory;
}

namespace Quillora::Dungeon::Persistence {
class IDungeonKeyInventory;
class IDungeonProgressStore;
}  // namespace Quillora::Dungeon::Persistence

namespace Quillora::Dungeon::Rewards {
class IRewardReceiver;
class RewardCalculator;
}  // namespace Quillora::Dungeon::Rewards

namespace Quillora::Dungeon::Core {

class IDungeonMode;

// The rules of a run from its start to its claim: who may enter, what it costs, when it ends and what it
// pays. An ended run waits until the player claims it; before that there is no other.
//
// What can't be done answers false with a reason that the player can read. Stage ordinals count a mode's
// stages through all chapters.
class DungeonManager : public engine::Object {
public:
  engine::Event<const DungeonRunContext&> OnRunStarted;
  engine::Event<int> OnStageChanged, OnWaveChanged;
  engine::Event<const Rewards::RewardGrant&> OnRewardGranted;
  // The run is over by then and its result waits; a listener may claim it at once.
  engine::Event<const DungeonRunResult&> OnRunEnded;

  // All of these must outlive it. Without a receiver rewards are only told by the event.
  DungeonManager(const Config::DungeonConfigRepository& configRepository,
                 const Modes::DungeonModeFactory& modeFactory,
                 const Rewards::RewardCalculator& rewardCalculator, Rewards::IRewardReceiver* rewardReceiver,
                 Integration::ICombatSystem& combatSystem, Integration::IEntryCostConsumer& entryCostConsumer,
                 Persistence::IDungeonKeyInventory& keyInventory,
                 Persistence::IDungeonProgressStore& progressStore);
  ~DungeonManager();

  bool IsRunActive() const { return _activeMode != nullptr; }
  std::string_view ActiveModeId() const;  // empty between runs
  bool HasPendingRunResult() const { return _pendingRunResult.has_value(); }
  const DungeonRunResult* PendingRunResult() const;          // none if nothing waits
  int GetLastCompletedStage(std::string_view modeId) const;  // an ordinal; 0 for none

  // Keys are only counted here: a success takes them with its claim.
  bool StartDungeon(std::string_view modeId, int selectedChapter, int selectedStage);
  bool StartDungeon(std::string_view modeId, int selectedStage);  // an ordinal
  const std::string& LastStartFailureReason() const { return _lastStartFailureReason; }

  void Tick(float deltaTime);
  bool EndDungeon(DungeonEndReason reason);  // false if there is no run
  bool TryClaimPendingRunRewards(DungeonRunResult& claimedResult, std::string& failReason);
  // Repeats the last stage that was won, without a fight, and pays at once.
  bool TrySweepLast(std::string_view modeId, DungeonRunResult& sweepResult, std::string& failReason);

private:
  DungeonRunContext BuildContext(const Config::DungeonModeRow& mode, int chapter, int stage) const;
  void ListenToCombat(bool listens);
  void HandleEnemyKilled(const std::string& enemyId);
  void HandlePlayerDefeated();

  // Start. What speaks against it becomes the failure reason.
  bool RefuseStart(std::string reason, const std::string& logText,
                   engine::LogLevel level = engine::LogLevel::Warning);
  bool CheckStage(const Config::DungeonModeRow& mode, int chapter, int stage);
  bool CheckCooldown(const Config::DungeonModeRow& mode);
  bool TryPayEntry(const Config::DungeonModeRow& mode, std::string& failReason);
  void Begin(std::shared_ptr<IDungeonMode> mode, const DungeonRunContext& context);
  void AnnounceProgress();

  // End and pay.
  DungeonRunResult BuildRunResult(DungeonEndReason reason) const;
  int OrdinalOf(const DungeonRunResult& result) const;
  void RecordProgress(const DungeonRunResult& result);
  bool TryTakeKeys(std::string_view bucketId, int amount, std::string& failReason);
  void Grant(const std::vector<Rewards::RewardGrant>& rewards);

  const Config::DungeonConfigRepository& _configRepository;
  const Modes::DungeonModeFactory& _modeFactory;
  const Rewards::RewardCalculator& _rewardCalculator;
  Rewards::IRewardReceiver* _rewardReceiver;
  Integration::ICombatSystem& _combatSystem;
  Integration::IEntryCostConsumer& _entryCostConsumer;
  Persistence::IDungeonKeyInventory& _keyInventory;
  Persistence::IDungeonProgressStore& _progressStore;

  std::shared_ptr<IDungeonMode> _activeMode;  // both are none between runs
  std::optional<DungeonRunContext> _activeContext;
  float _elapsedSeconds = 0;
  int _lastNotifiedStage = 0, _lastNotifiedWave = 0;
  std::string _lastStartFailureReason;  // empty after a success
  std::optional<DungeonRunResult> _pendingRunResult;
};

}  // namespace Quillora::Dungeon::Core
