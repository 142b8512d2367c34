/*
 * Takes one dungeon run at a time from its checks to its rewards. StartDungeon refuses, or pays
 * and begins; from then on the mode object decides how the run goes, fed by combat events and by
 * Tick, which also announces stage and wave changes and ends a completed run. EndDungeon turns the
 * run into a result that stays pending, and blocks new runs and sweeps, until
 * TryClaimPendingRunRewards takes the keys and grants the rewards. TrySweepLast skips the run and
 * pays out the last completed stage at once.
 */
#include "game/Runtime/Dungeon/DungeonManager.h"

#include <algorithm>
#include <utility>

#include "engine/base/Text.h"
#include "engine/time/Time.h"
#include "frameworks/core/Utils/Format.h"
#include "game/Runtime/Dungeon/DungeonConfigRepository.h"
#include "game/Runtime/Dungeon/DungeonModes.h"
#include "game/Runtime/Dungeon/DungeonProgress.h"
#include "game/Runtime/Dungeon/DungeonSystem.h"
#include "game/Runtime/Dungeon/RewardCalculator.h"

namespace Quillora::Dungeon::Core {

using Config::DungeonModeRow;
using Config::EntryCostRow;
using engine::Log;
using engine::Refuse;
using engine::Time;
using engine::Trim;
using Orvo::Format;
using Persistence::DungeonKeyBucketResolver;
using Rewards::RewardGrant;

namespace {

// A run that was won, as far as its rewards are concerned.
class SweepRewardModeSnapshot : public IDungeonMode {
public:
  SweepRewardModeSnapshot(std::string_view modeType, int chapter, int stage, int wave)
      : _modeType(modeType), _chapter(chapter), _stage(stage), _wave(wave) {}

  std::string_view ModeType() const override { return _modeType; }
  int CurrentChapter() const override { return _chapter; }
  int CurrentStage() const override { return _stage; }
  int CurrentWave() const override { return _wave; }
  int ChapterReached() const override { return _chapter; }
  int StageReached() const override { return _stage; }
  int WaveReached() const override { return _wave; }
  int KillCount() const override { return 0; }
  bool IsCompleted() const override { return true; }
  DungeonEndReason EndReason() const override { return DungeonEndReason::Completed; }
  void Initialize(const DungeonRunContext& context) override {}
  void StartRun() override {}
  void Tick(float deltaTime) override {}
  void OnEnemyKilled(std::string_view enemyId) override {}
  void OnPlayerDefeated() override {}
  void ForceEnd(DungeonEndReason reason) override {}

private:
  std::string_view _modeType;
  int _chapter, _stage, _wave;
};

// Fills in what a run and a sweep have in common. The ids come from the table's row, not from the
// caller's spelling, and negative numbers from a mode become 0. Time, pending keys and rewards are
// left to the caller.
DungeonRunResult BuildResult(const DungeonRunContext& context, const IDungeonMode& mode,
                             DungeonEndReason reason) {
  DungeonRunResult result;
  result.ModeId = result.ModeType = context.Mode.ModeType;
  result.EndReason = reason;
  result.IsSuccess = IsSuccess(reason);
  result.SelectedChapter = context.SelectedChapter;
  result.SelectedStage = context.SelectedStage;
  result.ChapterReached = std::max(mode.ChapterReached(), 0);
  result.StageReached = std::max(mode.StageReached(), 0);
  result.WaveReached = std::max(mode.WaveReached(), 0);
  result.KillCount = std::max(mode.KillCount(), 0);
  result.Seed = context.Seed;
  return result;
}

std::string Or(std::string reason, const char* otherwise) {
  return engine::IsBlank(reason) ? otherwise : std::move(reason);
}

}  // namespace

DungeonManager::DungeonManager(
    const Config::DungeonConfigRepository& configRepository, const Modes::DungeonModeFactory& modeFactory,
    const Rewards::RewardCalculator& rewardCalculator, Rewards::IRewardReceiver* rewardReceiver,
    Integration::ICombatSystem& combatSystem, Integration::IEntryCostConsumer& entryCostConsumer,
    Persistence::IDungeonKeyInventory& keyInventory, Persistence::IDungeonProgressStore& progressStore)
    : _configRepository(configRepository),
      _modeFactory(modeFactory),
      _rewardCalculator(rewardCalculator),
      _rewardReceiver(rewardReceiver),
      _combatSystem(combatSystem),
      _entryCostConsumer(entryCostConsumer),
      _keyInventory(keyInventory),
      _progressStore(progressStore) {}

DungeonManager::~DungeonManager() = default;

// Takes both listeners off before adding them, so a repeated call can't leave an event handled
// twice.
void DungeonManager::ListenToCombat(bool listens) {
  _combatSystem.OnEnemyKilled.Remove(this, &DungeonManager::HandleEnemyKilled);
  _combatSystem.OnPlayerDefeated.Remove(this, &DungeonManager::HandlePlayerDefeated);
  if (!listens) return;
  _combatSystem.OnEnemyKilled.Add(this, &DungeonManager::HandleEnemyKilled);
  _combatSystem.OnPlayerDefeated.Add(this, &DungeonManager::HandlePlayerDefeated);
}

std::string_view DungeonManager::ActiveModeId() const {
  return _activeContext ? std::string_view(_activeContext->Mode.ModeType) : std::string_view();
}

const DungeonRunResult* DungeonManager::PendingRunResult() const {
  return _pendingRunResult ? &*_pendingRunResult : nullptr;
}

int DungeonManager::GetLastCompletedStage(std::string_view modeId) const {
  return _progressStore.GetLastCompletedStage(modeId);
}

DungeonRunContext DungeonManager::BuildContext(const DungeonModeRow& mode, int chapter, int stage) const {
  // The low 32 bits of the clock make the seed vary from run to run, and the hash sets modes apart
  // at the same tick. The cast to int below can make it negative: 0xFFFFFFFF becomes -1.
  const auto seed = static_cast<uint32_t>(std::hash<std::string>()(mode.ModeType)) ^
                    static_cast<uint32_t>(Time::UtcTicks());
  return {mode,
          _configRepository.GetEntryCost(mode.EntryCostId),
          _configRepository,
          _combatSystem,
          static_cast<int>(seed),
          chapter,
          stage};
}

// Start ----------------------------------------------------------------------------------------------------

bool DungeonManager::RefuseStart(std::string reason, const std::string& logText, engine::LogLevel level) {
  // The reason is kept for the caller, while the log gets a text of its own. The answer is false
  // on both paths, so a check can return this call directly.
  _lastStartFailureReason = std::move(reason);
  const std::string line = "[DungeonManager] " + logText;
  if (level == engine::LogLevel::Error) {
    Log::Error(line);
  } else {
    Log::Warning(line);
  }
  return false;
}

bool DungeonManager::StartDungeon(std::string_view modeId, int selectedStage) {
  int chapter, stage;
  // With two chapters of 3 stages, ordinal 5 becomes chapter 2, stage 2. For an ordinal that isn't
  // there the look-up gives chapter 1, and the number itself is kept as the stage, so 99 is
  // refused as stage 99. 0 or less is raised to stage 1 instead.
  if (!_configRepository.TryGetChapterStageByOrdinal(modeId, selectedStage, chapter, stage))
    stage = selectedStage;
  return StartDungeon(modeId, chapter, stage);
}

// Goes through the refusals one by one and pays last, since nothing here gives a payment back.
// Once TryPayEntry has succeeded, no later step may refuse.
bool DungeonManager::StartDungeon(std::string_view modeId, int selectedChapter, int selectedStage) {
  _lastStartFailureReason.clear();
  if (IsRunActive()) {
    return RefuseStart("Another dungeon run is already active.",
                       "StartDungeon ignored because another run is active.");
  }
  // There is room for one pending result only; the end of a new run would overwrite it together
  // with its rewards.
  if (HasPendingRunResult()) {
    return RefuseStart("Claim pending dungeon rewards before starting a new run.",
                       "StartDungeon blocked because previous rewards are still pending claim.");
  }
  const DungeonModeRow* mode = _configRepository.GetMode(modeId);
  if (!mode) {
    return RefuseStart(Format("Unknown dungeon mode '{0}'.", modeId),
                       Format("Unknown dungeon modeId '{0}'.", modeId), engine::LogLevel::Error);
  }
  const int chapter = std::max(selectedChapter, 1), stage = std::max(selectedStage, 1);
  if (!CheckStage(*mode, chapter, stage) || !CheckCooldown(*mode)) return false;

  // Nothing is paid for a run that can't begin.
  std::shared_ptr<IDungeonMode> run = _modeFactory.Create(mode->ModeType);
  if (!run) {
    return RefuseStart(Format("Dungeon mode type '{0}' is not implemented.", mode->ModeType),
                       Format("No mode implementation registered for modeType '{0}'.", mode->ModeType),
                       engine::LogLevel::Error);
  }
  std::string failReason;
  if (!TryPayEntry(*mode, failReason)) {
    return RefuseStart(Or(failReason, "Cannot pay dungeon entry cost."), "Entry cost failed: " + failReason);
  }
  Begin(std::move(run), BuildContext(*mode, chapter, stage));
  return true;
}

bool DungeonManager::CheckStage(const DungeonModeRow& mode, int chapter, int stage) {
  const std::string& id = mode.ModeType;
  // A mode without stage rows has maxima of 0. Reading them as 1 lets chapter 1, stage 1 through
  // to the ordinal look-up, which then refuses it.
  const int chapters = std::max(_configRepository.GetMaxChapter(id), 1);
  if (chapter > chapters) {
    return RefuseStart(Format("Invalid chapter '{0}'.", chapter),
                       Format("Invalid chapter mode={0} chapter={1} max={2}", id, chapter, chapters));
  }

  const int stages = std::max(_configRepository.GetMaxStage(id, chapter), 1);
  if (stage > stages) {
    return RefuseStart(
        Format("Invalid stage '{0}'.", stage),
        Format("Invalid stage mode={0} chapter={1} stage={2} max={3}", id, chapter, stage, stages));
  }

  int ordinal;
  if (!_configRepository.TryGetStageOrdinal(id, chapter, stage, ordinal)) {
    return RefuseStart(Format("Invalid chapter/stage '{0}-{1}'.", chapter, stage),
                       Format("Invalid chapter/stage mode={0} chapter={1} stage={2}", id, chapter, stage));
  }

  // One stage beyond the last completed is open. With 6 stages, 0 completed opens ordinal 1 and 4
  // completed opens 5; with all 6 completed the limit stays at 6 instead of 7.
  const int highest =
      std::min(_progressStore.GetLastCompletedStage(id) + 1, _configRepository.GetMaxStage(id));
  if (ordinal > highest) {
    return RefuseStart(
        Format("Stage {0} is locked. Highest available stage is {1}.", ordinal, highest),
        Format("Selected stage locked mode={0} selected={1} unlocked={2}", id, ordinal, highest));
  }
  return true;
}

// The wait counts from the last sweep or the end of the last run, won or lost. With a cooldown of
// 60 seconds and an end 45 seconds ago, 15 remain and the start is refused. No cooldown, no stored
// time or a time past LastTick lets it through.
bool DungeonManager::CheckCooldown(const DungeonModeRow& mode) {
  constexpr double TicksPerSecond = 1e7;
  constexpr int64_t LastTick = 3155378975999999999;  // of the year 9999
  int64_t last;
  if (mode.CooldownSec <= 0 || !_progressStore.TryGetLastCompletedUtcTicks(mode.ModeType, last) ||
      last > LastTick) {
    return true;
  }
  const double remaining = mode.CooldownSec - static_cast<double>(Time::UtcTicks() - last) / TicksPerSecond;
  if (remaining <= 0) return true;
  return RefuseStart(Format("Mode is on cooldown. Remaining {0:0.##}s.", remaining),
                     Format("Mode '{0}' on cooldown. Remaining {1:0.##}s", mode.ModeType, remaining));
}

// Keys are only counted: a success takes them with its claim.
bool DungeonManager::TryPayEntry(const DungeonModeRow& mode, std::string& failReason) {
  const EntryCostRow* cost = _configRepository.GetEntryCost(mode.EntryCostId);
  if (!cost) return true;
  // The consumer gets a copy without the keys, so that it can't charge what the claim takes later.
  // A cost of 2 keys and 5 energy needs 2 keys in the bucket now, but only the energy is handed on
  // for payment.
  EntryCostRow rest = *cost;
  if (cost->Keys() > 0) {
    const std::string& bucket = DungeonKeyBucketResolver::Resolve(mode);
    const int keys = _keyInventory.GetAvailable(bucket);
    if (keys < cost->Keys()) {
      return Refuse(failReason, Format("Not enough dungeon keys for '{0}'. Remaining {1}/{2}.", bucket, keys,
                                       cost->Keys()));
    }
    rest.KeyItemId.clear();
    rest.KeyAmount = 0;
  }
  return _entryCostConsumer.TryConsume(rest, failReason);
}

// Mode and context are set before the mode is called, because the combat handlers drop events
// while no mode is active, and StartRun may already cause some. The context passed in is a
// temporary of StartDungeon; _activeContext is the manager's own copy.
void DungeonManager::Begin(std::shared_ptr<IDungeonMode> mode, const DungeonRunContext& context) {
  _activeMode = mode;
  _activeContext.emplace(context);
  ListenToCombat(true);
  mode->Initialize(context);
  mode->StartRun();
  OnRunStarted(context);
  AnnounceProgress();
  // A defeat from before the manager listened raised no event here, so the state is asked once.
  // The comparison is needed because a listener may have ended this run in the meantime.
  if (_activeMode == mode && _combatSystem.IsPlayerDefeated()) mode->OnPlayerDefeated();
}

// Run ------------------------------------------------------------------------------------------------------

void DungeonManager::HandleEnemyKilled(const std::string& enemyId) {
  if (_activeMode) _activeMode->OnEnemyKilled(enemyId);
}

void DungeonManager::HandlePlayerDefeated() {
  if (_activeMode) _activeMode->OnPlayerDefeated();
}

void DungeonManager::Tick(float deltaTime) {
  // This copy keeps the mode alive when a listener ends the run in the middle of the tick, and
  // lets the last line see that another mode, or none, has become active.
  const std::shared_ptr<IDungeonMode> mode = _activeMode;
  if (!mode) return;
  deltaTime = std::max(deltaTime, 0.0f);
  _elapsedSeconds += deltaTime;
  mode->Tick(deltaTime);
  AnnounceProgress();
  if (_activeMode == mode && mode->IsCompleted()) EndDungeon(mode->EndReason());
}

void DungeonManager::AnnounceProgress() {
  const std::shared_ptr<IDungeonMode> mode = _activeMode;  // a listener may end the run
  if (!mode) return;
  // The new number is stored before the event goes out, so a nested call from a listener doesn't
  // tell it again. Going from 0 to 1 raises an event, 1 again is silent, and 0 or less is neither
  // told nor stored.
  auto tell = [](const engine::Event<int>& event, int& last, int now) {
    if (now > 0 && std::exchange(last, now) != now) event(now);
  };
  tell(OnStageChanged, _lastNotifiedStage, mode->CurrentStage());
  tell(OnWaveChanged, _lastNotifiedWave, mode->CurrentWave());
}

// End ------------------------------------------------------------------------------------------------------

bool DungeonManager::EndDungeon(DungeonEndReason reason) {
  if (!IsRunActive()) return false;
  // The mode has the last word: a reason it gives after ForceEnd replaces the caller's. If both
  // are None, the end counts as a manual exit.
  _activeMode->ForceEnd(reason);
  if (_activeMode->EndReason() != DungeonEndReason::None) reason = _activeMode->EndReason();
  if (reason == DungeonEndReason::None) reason = DungeonEndReason::ManualExit;
  // Built while mode and context still exist, and before the progress is recorded. Listeners get
  // this local object, because one that claims at once empties _pendingRunResult.
  const DungeonRunResult result = BuildRunResult(reason);
  _pendingRunResult = result;
  RecordProgress(result);

  // Listening stops before the mode is dropped and the encounter closed, so later combat events
  // don't reach this run. By OnRunEnded the manager is idle again, and a listener can claim and
  // start the next run.
  ListenToCombat(false);
  _activeMode.reset();
  _activeContext.reset();
  _elapsedSeconds = 0;
  _lastNotifiedStage = _lastNotifiedWave = 0;
  _combatSystem.EndEncounter();
  OnRunEnded(result);
  return true;
}

DungeonRunResult DungeonManager::BuildRunResult(DungeonEndReason reason) const {
  const DungeonRunContext& context = *_activeContext;
  DungeonRunResult result = BuildResult(context, *_activeMode, reason);
  result.ElapsedSeconds = _elapsedSeconds;
  if (context.EntryCost && context.EntryCost->Keys() > 0) {
    result.PendingKeyBucketId = DungeonKeyBucketResolver::Resolve(context.Mode);
    result.PendingKeyAmount = context.EntryCost->Keys();
  }
  if (result.IsSuccess) {
    // The stage just won isn't recorded yet, so it is counted in here: winning 6 after 5 gives 6,
    // repeating 2 gives 5.
    const int highest = std::max(GetLastCompletedStage(result.ModeId), OrdinalOf(result));
    result.Rewards = _rewardCalculator.Calculate(context, *_activeMode, highest);
  }
  return result;
}

// Goes by the stage that was selected, not the one reached. A stage that isn't there gives 0,
// which lies below the real ordinals and so doesn't count as progress.
int DungeonManager::OrdinalOf(const DungeonRunResult& result) const {
  int ordinal;
  const bool exists = _configRepository.TryGetStageOrdinal(result.ModeId, result.SelectedChapter,
                                                           result.SelectedStage, ordinal);
  return exists ? ordinal : 0;
}

// The time is stored for lost runs too, so their cooldown also starts here. The stage only goes
// up: winning 2 again with 5 completed leaves 5.
void DungeonManager::RecordProgress(const DungeonRunResult& result) {
  _progressStore.SetLastCompletedUtcTicks(result.ModeId, Time::UtcTicks());
  if (result.IsSuccess && OrdinalOf(result) > GetLastCompletedStage(result.ModeId)) {
    _progressStore.SetLastCompletedStage(result.ModeId, OrdinalOf(result));
  }
}

// Pay ------------------------------------------------------------------------------------------------------

bool DungeonManager::TryTakeKeys(std::string_view bucketId, int amount, std::string& failReason) {
  if (_keyInventory.TryConsume(bucketId, amount, failReason)) return true;
  return Refuse(failReason, Or(failReason, "Cannot consume dungeon key."));
}

// Without a receiver the rewards are only announced. With one, each reward is handed over before
// its event is raised.
void DungeonManager::Grant(const std::vector<RewardGrant>& rewards) {
  for (const RewardGrant& reward : rewards) {
    if (_rewardReceiver) _rewardReceiver->GrantReward(reward);
    OnRewardGranted(reward);
  }
}

// Keys are taken first, and if that fails the result stays pending for another try. A lost run has
// no rewards and costs no keys; claiming it just clears the way for the next one.
bool DungeonManager::TryClaimPendingRunRewards(DungeonRunResult& claimedResult, std::string& failReason) {
  failReason.clear();
  if (!_pendingRunResult) return Refuse(failReason, "No pending dungeon reward to claim.");
  if (_pendingRunResult->IsSuccess &&
      !TryTakeKeys(_pendingRunResult->PendingKeyBucketId, _pendingRunResult->PendingKeyAmount, failReason)) {
    return false;
  }
  // The slot is emptied before the rewards go out, so a listener that claims again is refused and
  // doesn't get the same rewards twice.
  claimedResult = *std::exchange(_pendingRunResult, {});
  Grant(claimedResult.Rewards);
  return true;
}

// Pays the highest completed stage without a run: the result goes straight to the caller, never
// becomes pending, and OnRunEnded isn't raised. Of the entry cost only the keys are taken, and
// that is the last step that can refuse.
bool DungeonManager::TrySweepLast(std::string_view modeId, DungeonRunResult& sweepResult,
                                  std::string& failReason) {
  failReason.clear();
  if (IsRunActive()) return Refuse(failReason, "Cannot sweep while another dungeon run is active.");
  if (HasPendingRunResult()) return Refuse(failReason, "Claim pending dungeon rewards before sweeping.");
  modeId = Trim(modeId);
  if (modeId.empty()) return Refuse(failReason, "Mode id is empty.");
  const DungeonModeRow* mode = _configRepository.GetMode(modeId);
  if (!mode) return Refuse(failReason, Format("Unknown dungeon mode '{0}'.", modeId));
  const int ordinal = GetLastCompletedStage(modeId);
  if (ordinal <= 0) return Refuse(failReason, "Complete at least one stage before using Sweep Last.");
  int chapter, stage;
  if (!_configRepository.TryGetChapterStageByOrdinal(modeId, ordinal, chapter, stage)) {
    return Refuse(failReason, Format("Cannot resolve stage '{0}' for mode '{1}'.", ordinal, mode->ModeType));
  }
  const DungeonRunContext context = BuildContext(*mode, chapter, stage);
  // Here a missing cost row is a refusal, while TryPayEntry lets such a mode in for free.
  if (!context.EntryCost) return Refuse(failReason, "Dungeon entry cost config is missing.");
  if (!TryTakeKeys(DungeonKeyBucketResolver::Resolve(*mode), context.EntryCost->Keys(), failReason))
    return false;

  const SweepRewardModeSnapshot won(mode->ModeType, chapter, stage,
                                    _configRepository.GetMaxWave(modeId, chapter, stage));
  sweepResult = BuildResult(context, won, DungeonEndReason::Completed);
  sweepResult.Rewards = _rewardCalculator.Calculate(context, won, ordinal);
  Grant(sweepResult.Rewards);
  // The cooldown of the mode counts from a sweep just as it does from the end of a run.
  _progressStore.SetLastCompletedUtcTicks(mode->ModeType, Time::UtcTicks());
  return true;
}

}  // namespace Quillora::Dungeon::Core
