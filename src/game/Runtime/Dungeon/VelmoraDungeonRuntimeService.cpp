/*
 * Joins the dungeon system to the battle, the wallet and the saved game, and answers what others
 * ask about dungeons. The system is built when first needed, OnUpdate drives it, and its events
 * come back through handlers that keep the active run's progress and pass them on. A run goes from
 * TryOpenDungeon to HandleRunStarted, which holds back progress saves, and on to
 * TryClaimPendingRunRewards, which releases them and saves the wallet. A sweep pays without
 * entering.
 */
#include "game/Runtime/Dungeon/VelmoraDungeonRuntimeService.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/time/Time.h"
#include "frameworks/core/Utils/Format.h"
#include "game/Runtime/Battle/VelmoraBattleManager.h"
#include "game/Runtime/Dungeon/DungeonDemoBootstrap.h"
#include "game/Runtime/Dungeon/DungeonProgress.h"
#include "game/Runtime/Dungeon/DungeonSystem.h"
#include "game/Runtime/Dungeon/VelmoraDungeonSurroundings.h"
#include "game/Runtime/Dungeon/VelmoraSceneCombatSystem.h"
#include "game/Runtime/PlayerData/VelmoraPlayerDataManager.h"
#include "game/Runtime/Systems/VelmoraPrototypeGame.h"

namespace Quillora {

using namespace Dungeon::Integration;
using Dungeon::Core::DungeonRunContext;
using Dungeon::Persistence::DungeonKeyBucketResolver;
using Dungeon::Persistence::PlayerDataDungeonProgressStore;
using Dungeon::Rewards::RewardGrant;
using engine::Log;
using engine::Refuse;
using engine::Trim;
using Orvo::Format;

DESCRIBE(VelmoraDungeonRuntimeService) {
  FIELDS(_prototypeGame, _mainBattleManager, _maxKeysPerDungeonType, _useMainBattleExternalMode,
         _pauseMainBattleWhenDungeonRun, _preferSceneCombatSystem, _fallbackDungeonEnemyUnitId,
         _dungeonEnemySpawnAheadDistance, _autoProgressDebugCombat, _debugAutoKillIntervalSec);
}

static engine::Ref<VelmoraDungeonRuntimeService> theDungeonService;

VelmoraDungeonRuntimeService* VelmoraDungeonRuntimeService::Instance() {
  return theDungeonService;
}

// Defined here because a unique_ptr needs the whole DungeonSystem type to delete it.
VelmoraDungeonRuntimeService::~VelmoraDungeonRuntimeService() = default;

// Life -----------------------------------------------------------------------------------------------------

void VelmoraDungeonRuntimeService::OnWake() {
  // The first service stays; a later one takes its whole owner with it.
  if (theDungeonService) return engine::Destroy(Owner());
  theDungeonService = this;
}

void VelmoraDungeonRuntimeService::OnDestroy() {
  // The progress store and the debug combat belong to the system and go with it. The plain
  // pointers to them may only be used while it stands, which is why OnUpdate asks for it first.
  _system.reset();
}

void VelmoraDungeonRuntimeService::InitializeRuntime() {
  // Most questions come through here, so once the system stands this has to cost nothing and must
  // not listen a second time.
  if (_system) return;
  try {
    _system = BuildSystem();
  } catch (const std::exception& error) {
    // Whoever asks for dungeons tries again.
    if (std::exchange(_toldFault, error.what()) == error.what()) return;
    return Log::Error(Format("[DungeonRuntime] Failed to initialize: {0}", error.what()), this);
  }
  ListenToSystem();
}

std::unique_ptr<Dungeon::DungeonSystem> VelmoraDungeonRuntimeService::BuildSystem() {
  // The game has to be set up before its wallet is taken below. Without a game the wallet is null.
  if (!_prototypeGame) _prototypeGame = VelmoraPrototypeGame::Instance();
  if (_prototypeGame) _prototypeGame->InitializeRuntime();
  Dungeon::DungeonSurroundings scene;

  // External mode wins over pausing if both are set. Without a battle manager, or with neither
  // setting, a stub takes the place of the main battle.
  if (_mainBattleManager && _useMainBattleExternalMode) {
    scene.MainBattleController = std::make_unique<VelmoraMainBattleDungeonModeAdapter>(_mainBattleManager);
  } else if (_mainBattleManager && _pauseMainBattleWhenDungeonRun) {
    scene.MainBattleController = std::make_unique<VelmoraMainBattleControllerAdapter>(_mainBattleManager);
  } else {
    scene.MainBattleController = std::make_unique<MainBattleControllerStub>();
  }

  SetWallet(scene, _prototypeGame ? _prototypeGame->Wallet() : nullptr,
            [this](const RewardGrant& reward) { GiveEggs(reward); });

  // An earlier try may have failed after setting this, and its combat system is gone. Null also
  // tells UpdateDebugCombat that there is nothing for it to do.
  _debugCombatSystem = nullptr;
  if (_preferSceneCombatSystem) {
    scene.CombatSystem = std::make_unique<VelmoraSceneCombatSystem>(
        _mainBattleManager,
        VelmoraSceneCombatSystem::Settings{.FallbackEnemyUnitId = _fallbackDungeonEnemyUnitId,
                                           .SpawnAheadDistance = _dungeonEnemySpawnAheadDistance});
  } else {
    auto nobody = std::make_unique<DebugCombatSystem>();
    // Taken before the move, after which the scene owns the object.
    _debugCombatSystem = nobody.get();
    scene.CombatSystem = std::move(nobody);
  }

  // This throws if there is no saved data. InitializeRuntime catches it, and the next try builds
  // everything anew.
  auto progress = std::make_unique<PlayerDataDungeonProgressStore>();
  _progressStore = progress.get();
  scene.ProgressStore = std::move(progress);
  return std::make_unique<Dungeon::DungeonSystem>(std::move(scene), _maxKeysPerDungeonType);
}

void VelmoraDungeonRuntimeService::ListenToSystem() {
  // Events that change the active run go through handlers, which update it before they tell
  // others. The rest are passed straight on.
  Dungeon::Core::DungeonStateMachine& states = _system->StateMachine;
  states.OnDungeonEntered.Add(this, [this](std::string_view modeId) { OnDungeonEntered(modeId); });
  states.OnRunStarted.Add(this, &VelmoraDungeonRuntimeService::HandleRunStarted);
  states.OnStageChanged.Add(this, &VelmoraDungeonRuntimeService::HandleStageChanged);
  states.OnWaveChanged.Add(this, &VelmoraDungeonRuntimeService::HandleWaveChanged);
  states.OnRewardGranted.Add(this, [this](const RewardGrant& reward) { OnRewardGranted(reward); });
  states.OnRunEnded.Add(this, [this](const RunResult& result) { OnRunEnded(result); });
  states.OnDungeonExited.Add(this, &VelmoraDungeonRuntimeService::HandleDungeonExited);
}

void VelmoraDungeonRuntimeService::OnUpdate() {
  // A frame never builds the system; only a question or a call to InitializeRuntime does.
  if (!_system) return;
  _system->Manager.Tick(engine::Time::Delta());
  UpdateDebugCombat(engine::Time::Delta());
}

void VelmoraDungeonRuntimeService::UpdateDebugCombat(float deltaTime) {
  if (!_debugCombatSystem || !_autoProgressDebugCombat) return;
  if (!IsInDungeon()) {
    _debugAutoKillElapsedSec = 0;
  } else if (_debugCombatSystem->ActiveEncounterCount() > 0) {
    _debugAutoKillElapsedSec += deltaTime;
    // At most one kill a frame, and no faster than every 0.05 seconds even if the interval is 0.
    // Time left over is dropped: a frame of 3 seconds with an interval of 1 still kills one.
    if (_debugAutoKillElapsedSec < std::max(_debugAutoKillIntervalSec, 0.05f)) return;
    _debugAutoKillElapsedSec = 0;
    _debugCombatSystem->SimulateKillNextEncounter();
  }
}

// Dungeons and stages --------------------------------------------------------------------------------------

bool VelmoraDungeonRuntimeService::EnsureReady() {
  // Builds if need be. If that fails, callers answer with an empty list, null, 0 or a reason for
  // the failure.
  InitializeRuntime();
  return IsReady();
}

const std::vector<VelmoraDungeonRuntimeService::ModeRow>& VelmoraDungeonRuntimeService::GetDungeonModes() {
  // The result is a reference, so the empty list has to outlive the call.
  static const std::vector<ModeRow> none;
  return EnsureReady() ? _system->Repository.GetModes() : none;
}

const VelmoraDungeonRuntimeService::ModeRow* VelmoraDungeonRuntimeService::TryGetMode(
    std::string_view modeId) {
  return EnsureReady() ? _system->Repository.GetMode(modeId) : nullptr;
}

// The furthest place of the campaign that the player has been to.
std::optional<UnlockPoint> VelmoraDungeonRuntimeService::GetMainGameplayProgress() const {
  VelmoraPlayerDataManager* saved = VelmoraPlayerDataManager::Instance();
  if (saved && saved->Profile()) {
    const VelmoraProfileModel& profile = saved->Profile()->Model();
    return std::max(UnlockPoint{profile.LastChapter, profile.LastStage},
                    UnlockPoint{profile.HighestChapter, profile.HighestStage});
  }
  // The battle is asked only if there is no saved profile. With neither there is no progress at
  // all, and every mode counts as locked.
  if (!_mainBattleManager) return {};
  return UnlockPoint{_mainBattleManager->Chapter(), _mainBattleManager->Stage()};
}

bool VelmoraDungeonRuntimeService::IsModeUnlockedByMainProgress(const ModeRow& mode,
                                                                UnlockPoint& required) const {
  auto gate = VelmoraDefine::DungeonModeUnlock.find(DungeonModeTypeExtensions::ParseOrNone(mode.ModeType));
  // Set in either case, so that FindOpenMode can name the place in its message. A mode without a
  // gate needs no more than the default point.
  required = gate == VelmoraDefine::DungeonModeUnlock.end() ? UnlockPoint() : gate->second;
  const std::optional<UnlockPoint> progress = GetMainGameplayProgress();
  return progress && required.IsReachedAt(progress->Chapter, progress->Stage);
}

int VelmoraDungeonRuntimeService::CountKeys() {
  double keys = 0;  // a damaged saved game may tell of more than fit into an int
  // A locked mode adds nothing, however many keys lie in its bucket.
  for (const ModeRow& mode : GetDungeonModes())
    if (CanEnter(mode)) keys += GetAvailableKeysForMode(mode);
  return engine::ToInt32(keys);
}

bool VelmoraDungeonRuntimeService::CanEnter(const ModeRow& mode) {
  UnlockPoint required;
  return IsModeUnlockedByMainProgress(mode, required) && HasKeysForMode(mode);
}

int VelmoraDungeonRuntimeService::GetAvailableKeysForMode(const ModeRow& mode) {
  return EnsureReady() ? _system->KeyInventory.GetAvailable(DungeonKeyBucketResolver::Resolve(mode)) : 0;
}

int VelmoraDungeonRuntimeService::GetMaxKeysPerMode() {
  return EnsureReady() ? _system->KeyInventory.MaxPerBucket() : 0;
}

int VelmoraDungeonRuntimeService::GetEntryKeyCost(const ModeRow& mode) {
  const auto* cost = EnsureReady() ? _system->Repository.GetEntryCost(mode.EntryCostId) : nullptr;
  // A mode whose cost isn't in the tables takes no keys.
  return cost ? cost->Keys() : 0;
}

Orvo::DateTime VelmoraDungeonRuntimeService::GetNextKeyRefreshUtc() {
  if (EnsureReady()) return _system->KeyInventory.GetNextRefreshUtc();
  // The next midnight in UTC: at 14:30 the floor gives 00:00 of today, and a day is added.
  return std::chrono::floor<std::chrono::days>(Orvo::DateUtils::UTCNow()) + std::chrono::days(1);
}

int VelmoraDungeonRuntimeService::GetLastCompletedStage(std::string_view modeId) {
  return EnsureReady() ? _system->Manager.GetLastCompletedStage(modeId) : 0;
}

int VelmoraDungeonRuntimeService::GetMaxConfigStage(std::string_view modeId) {
  return EnsureReady() ? _system->Repository.GetMaxStage(modeId) : 0;
}

int VelmoraDungeonRuntimeService::GetCurrentSelectableStage(std::string_view modeId) {
  // The stage after the last completed one, but not past the end of the table. With 10 stages, 0
  // gives 1, 4 gives 5 and 10 stays 10. A mode without stages gives 0.
  return std::min(GetLastCompletedStage(modeId) + 1, GetMaxConfigStage(modeId));
}

bool VelmoraDungeonRuntimeService::TryResolveChapterStage(std::string_view modeId, int ordinalStage,
                                                          int& chapter, int& stage) {
  // Set first, so that the caller gets 1-1 rather than leftovers when the system isn't ready.
  chapter = stage = 1;
  return EnsureReady() &&
         _system->Repository.TryGetChapterStageByOrdinal(modeId, ordinalStage, chapter, stage);
}

bool VelmoraDungeonRuntimeService::TryGetStageReward(std::string_view modeId, int chapter, int stage,
                                                     int& gold, int& essence) {
  const auto* row = EnsureReady() ? _system->Repository.TryGetStageReward(modeId, chapter, stage) : nullptr;
  // Both are 0 without a row; the return value tells that from a row that pays nothing.
  gold = row ? row->Gold : 0;
  essence = row ? row->Essence : 0;
  return row != nullptr;
}

// Runs -----------------------------------------------------------------------------------------------------

const VelmoraDungeonRuntimeService::ModeRow* VelmoraDungeonRuntimeService::FindOpenMode(
    std::string_view modeId, std::string& failReason) {
  failReason.clear();
  modeId = Trim(modeId);
  // Looked up before the checks because it also tries to build the system, and IsReady has to see
  // how that went.
  const ModeRow* mode = TryGetMode(modeId);
  UnlockPoint required;
  if (!IsReady()) {
    failReason = "Dungeon system is not initialized.";
  } else if (modeId.empty()) {
    failReason = "Mode id is empty.";
  } else if (!mode) {
    failReason = Format("Unknown dungeon mode '{0}'.", modeId);
  } else if (!IsModeUnlockedByMainProgress(*mode, required)) {
    // At least 1-1, since a point may have lower numbers than any stage shown to the player.
    failReason =
        Format("Unlock at Battle {0}-{1}.", std::max(required.Chapter, 1), std::max(required.Stage, 1));
  }
  return failReason.empty() ? mode : nullptr;
}

bool VelmoraDungeonRuntimeService::TryOpenDungeon(std::string_view modeId, int selectedChapter,
                                                  int selectedStage, std::string& failReason) {
  const ModeRow* mode = FindOpenMode(modeId, failReason);
  if (!mode) return false;

  int chapter = std::max(selectedChapter, 1), stage = std::max(selectedStage, 1), ordinal;
  // Without a chapter the stage counts through all chapters: if each has 10, then 12 means 2-2.
  // Without a stage either, it is the next one the player may choose. With a chapter given, the
  // stage is one within it.
  if (selectedChapter <= 0) {
    if (selectedStage <= 0) selectedStage = GetCurrentSelectableStage(mode->ModeType);
    if (!TryResolveChapterStage(mode->ModeType, selectedStage, chapter, stage)) stage = selectedStage;
  }
  // Only the answer matters here, not the ordinal: whatever way the pair was found, it has to be
  // in the tables.
  if (!_system->Repository.TryGetStageOrdinal(mode->ModeType, chapter, stage, ordinal)) {
    return Refuse(failReason, Format("Invalid chapter/stage '{0}-{1}'.", chapter, stage));
  }

  PrepareMap(*mode, chapter, stage);
  if (_system->StateMachine.EnterDungeon(mode->ModeType, chapter, stage)) return true;
  // The state machine may refuse without giving a reason, but the caller still gets one.
  failReason = _system->StateMachine.LastEnterFailReason();
  if (failReason.empty()) failReason = "Cannot open dungeon now.";
  return false;
}

void VelmoraDungeonRuntimeService::PrepareMap(const ModeRow& mode, int chapter, int stage) {
  if (!_mainBattleManager || !_useMainBattleExternalMode) return;
  // Each chapter moves the seed on by one: chapter 3 with a mode seed of 5 gives 7. A mode seed of
  // 1 or less leaves the chapter number itself.
  const int seed = chapter + std::max(mode.GameplayMapChapterSeed - 1, 0);
  // Waves wait in rooms of their own, so the map gets its number of rooms from the number of
  // waves.
  const int rooms = _system->Repository.GetMaxWave(mode.ModeType, chapter, stage);
  _mainBattleManager->ConfigureExternalCombatMap(mode.GameplayMapId, seed, rooms, 1);
}

bool VelmoraDungeonRuntimeService::IsInDungeon() const {
  return _system && _system->StateMachine.IsInDungeon();
}

bool VelmoraDungeonRuntimeService::TryGetActiveRunProgress(DungeonRunProgress& progress) const {
  // Outside a dungeon the caller gets an empty progress, not that of the last run.
  progress = IsInDungeon() ? _activeRun : DungeonRunProgress();
  return IsInDungeon();
}

Dungeon::Core::DungeonStateMachine* VelmoraDungeonRuntimeService::StateMachine() const {
  // Unlike most questions this doesn't build the system, so it is null until something else has.
  return _system ? &_system->StateMachine : nullptr;
}

void VelmoraDungeonRuntimeService::HandleRunStarted(const DungeonRunContext& context) {
  // Held before anyone hears of the start, so that no progress of this run is saved ahead of its
  // rewards.
  _progressStore->HoldSaves();
  const std::string& modeId = context.Mode.ModeType;
  _activeRunModeId = modeId;
  _activeRun = {context.SelectedChapter, context.SelectedStage, 1,
                context.ConfigRepository.GetMaxWave(modeId, context.SelectedChapter, context.SelectedStage)};
  OnRunStarted(context);
}

void VelmoraDungeonRuntimeService::HandleStageChanged(int stage) {
  _activeRun.Stage = stage;
  // The chapter stays that of the start; only the number of waves is looked up anew, as it may
  // differ by stage.
  _activeRun.MaxWave =
      std::max(_system->Repository.GetMaxWave(_activeRunModeId, _activeRun.Chapter, stage), 1);
  OnStageChanged(stage);
}

void VelmoraDungeonRuntimeService::HandleWaveChanged(int wave) {
  _activeRun.Wave = wave;
  OnWaveChanged(wave);
}

void VelmoraDungeonRuntimeService::HandleDungeonExited(std::string_view modeId) {
  // Cleared before others are told. The hold on progress saves outlasts the exit, since it is the
  // claim that ends it.
  _activeRunModeId.clear();
  _activeRun = {};
  OnDungeonExited(modeId);
}

// What they pay --------------------------------------------------------------------------------------------

bool VelmoraDungeonRuntimeService::HasPendingRunResult() const {
  return _system && _system->Manager.HasPendingRunResult();
}

bool VelmoraDungeonRuntimeService::TryClaimPendingRunRewards(RunResult& claimedResult,
                                                             std::string& failReason) {
  if (!EnsureReady()) return Refuse(failReason, "Dungeon system is not initialized.");
  // The claim has to work first. If it fails, progress stays held and nothing is saved here, so
  // the player can try again.
  if (!_system->Manager.TryClaimPendingRunRewards(claimedResult, failReason)) return false;
  _progressStore->ReleaseSaves();
  SaveWallet();
  return true;
}

bool VelmoraDungeonRuntimeService::TrySweepLast(std::string_view modeId, RunResult& sweepResult,
                                                std::string& failReason) {
  if (IsInDungeon()) return Refuse(failReason, "Cannot sweep while inside a dungeon run.");
  // A sweep passes the same gate as a run: the mode has to be known and unlocked. The id goes on
  // as the table spells it, not as the caller did.
  const ModeRow* mode = FindOpenMode(modeId, failReason);
  if (!mode || !_system->Manager.TrySweepLast(mode->ModeType, sweepResult, failReason)) return false;
  SaveWallet();
  return true;
}

// Balances are usually saved a moment later. Here a kill in between would cost the player what he has just
// won: the key is gone at once.
void VelmoraDungeonRuntimeService::SaveWallet() {
  if (_prototypeGame) _prototypeGame->SaveCurrencies();
}

void VelmoraDungeonRuntimeService::GiveEggs(const RewardGrant& reward) {
  VelmoraPlayerDataManager* saved = VelmoraPlayerDataManager::Instance();
  const EggData egg{.Uid = "", .Id = std::string(Trim(reward.ItemId))};
  // Each egg is an entry of its own, so an amount of 2 adds two. The amount must not be negative,
  // as it becomes the size of a vector; AddOrMerge lets only those above 0 through. What isn't an
  // egg, or can't be stored, is only logged.
  if (reward.IsEgg() && saved && saved->Pet() &&
      saved->Pet()->AddEggs(std::vector(static_cast<size_t>(reward.Amount), egg))) {
    return;
  }
  Log::Info(Format("[DungeonRuntime] Unknown reward mapping item={0} amount={1}. Handle in custom receiver.",
                   reward.ItemId, reward.Amount));
}

bool VelmoraDungeonRuntimeService::TryResumeMainGameplayAfterRun(std::string& failReason) {
  if (!EnsureReady()) return Refuse(failReason, "Dungeon system is not initialized.");
  return _system->StateMachine.TryResumeMainGameplayAfterRun(failReason);
}

bool VelmoraDungeonRuntimeService::TryCheatResetDungeonKeysToMax(std::string& failReason) {
  failReason.clear();
  if (!EnsureReady()) return Refuse(failReason, "Dungeon system is not initialized.");
  for (const ModeRow& mode : GetDungeonModes()) {
    const std::string& bucket = DungeonKeyBucketResolver::Resolve(mode);
    // Adds what is missing: with a maximum of 3 and 1 key left, that is 2. Asking for the keys
    // first also brings in those of a new day.
    _system->KeyInventory.Add(bucket, GetMaxKeysPerMode() - GetAvailableKeysForMode(mode));
  }
  return true;
}

}  // namespace Quillora
