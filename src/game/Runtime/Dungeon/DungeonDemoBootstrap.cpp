/*
 * Builds a dungeon system around a combat that is only a queue of encounters, and tells what
 * happens in it in the log and in a short on-screen story. InitializeRuntime builds the system
 * once and adds the listeners; the queries and TryOpenDungeon call it first, so they don't depend
 * on the component having woken. Each update ticks the manager, and that is where a finished run
 * gets noticed: the kill and defeat buttons only raise combat events. When a run ends its result
 * is claimed right away.
 */
#include "game/Runtime/Dungeon/DungeonDemoBootstrap.h"

#include <fmt/ranges.h>

#include <limits>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/time/Time.h"
#include "frameworks/core/Utils/Format.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"
#include "game/Runtime/Dungeon/DungeonProgress.h"
#include "game/Runtime/Dungeon/VelmoraDungeonSurroundings.h"
#include "game/Runtime/Systems/VelmoraPrototypeGame.h"

namespace Quillora::Dungeon::Integration {

int DebugCombatSystem::GetCurrentRoomIndex() const {
  return std::numeric_limits<int>::max();
}

// An accepted encounter also lifts an earlier defeat, because EndEncounter leaves that flag as it
// is. A blank enemy id is refused before the queue or the flag changes.
void DebugCombatSystem::StartEncounter(const EncounterData& data) {
  if (engine::IsBlank(data.EnemyId)) {
    return engine::Log::Warning("[DebugCombatSystem] StartEncounter ignored because enemyId is empty.");
  }
  _activeEncounters.push_back(data);
  _isPlayerDefeated = false;
  engine::Log::Info(Orvo::Format(
      "[DebugCombatSystem] StartEncounter enemy={0} stage={1} wave={2} hpScale={3:0.##} atkScale={4:0.##}",
      data.EnemyId, data.Stage, data.Wave, data.Stats.Hp, data.Stats.Atk));
}

void DebugCombatSystem::SimulateKillNextEncounter() {
  if (_activeEncounters.empty()) return;
  // The encounter leaves the queue before its kill is told: a listener may add encounters or clear
  // the queue with EndEncounter, and must find this one gone already. The local object keeps the
  // enemy id alive through that.
  const EncounterData next = std::move(_activeEncounters.front());
  _activeEncounters.pop_front();
  SimulateEnemyKilled(next.EnemyId);
}

void DebugCombatSystem::SimulateEnemyKilled(const std::string& enemyId) {
  if (!engine::IsBlank(enemyId)) OnEnemyKilled(enemyId);
}

void DebugCombatSystem::SimulatePlayerDefeated() {
  // Set before the event, so that a listener who asks IsPlayerDefeated gets the new state.
  _isPlayerDefeated = true;
  OnPlayerDefeated();
}

}  // namespace Quillora::Dungeon::Integration

namespace Quillora {

using namespace Dungeon::Integration;
using Dungeon::Core::DungeonRunContext;
using Dungeon::Core::DungeonRunResult;
using Dungeon::Persistence::DungeonKeyBucketResolver;
using Dungeon::Rewards::RewardGrant;
using Orvo::Format;

DESCRIBE(DungeonDemoBootstrap) {
  FIELDS(_prototypeGame, _mainBattleManager, _maxKeysPerDungeonType, _txtStory, _txtKeys);
  METHODS(Enter, KillEnemy, DefeatPlayer, ExitDungeon);
}

static engine::Ref<DungeonDemoBootstrap> theDungeonDemo;

DungeonDemoBootstrap* DungeonDemoBootstrap::Instance() {
  return theDungeonDemo;
}

DungeonDemoBootstrap::~DungeonDemoBootstrap() = default;

void DungeonDemoBootstrap::OnWake() {
  // The first component to wake stays the instance; a later one destroys its owner and sets
  // nothing up here.
  if (theDungeonDemo) return engine::Destroy(Owner());
  theDungeonDemo = this;
  InitializeRuntime();
}

// Can be called again and again: once the system exists nothing happens. If its constructor
// throws, the error is logged and _system stays null, so the next call tries again from the start.
void DungeonDemoBootstrap::InitializeRuntime() {
  if (_system) return;
  if (_prototypeGame) _prototypeGame->InitializeRuntime();
  VelmoraConfigManager::Init();  // what is saved of the player is read by them

  Dungeon::DungeonSurroundings scene;
  if (_mainBattleManager) {
    scene.MainBattleController = std::make_unique<VelmoraMainBattleControllerAdapter>(_mainBattleManager);
  } else {
    scene.MainBattleController = std::make_unique<MainBattleControllerStub>();
  }

  SetWallet(scene, _prototypeGame ? _prototypeGame->Wallet() : nullptr, [this](const RewardGrant& reward) {
    Tell(Format("Unknown reward mapping item={0} amount={1}. Handle in custom receiver.", reward.ItemId,
                reward.Amount));
  });

  auto combat = std::make_unique<DebugCombatSystem>();
  // Taken before the ownership moves on to the system. It is valid only as long as _system is, so
  // each use has to check _system first, as KillEnemy and DefeatPlayer do.
  _debugCombatSystem = combat.get();
  scene.CombatSystem = std::move(combat);
  scene.ProgressStore = std::make_unique<Dungeon::Persistence::InMemoryDungeonProgressStore>();

  try {
    _system = std::make_unique<Dungeon::DungeonSystem>(std::move(scene), _maxKeysPerDungeonType);
    ListenToSystem();
  } catch (const std::exception& error) {
    engine::Log::Error(Format("[DungeonDemo] Failed to initialize: {0}", error.what()), this);
  }
}

void DungeonDemoBootstrap::OnDestroy() {
  _system.reset();
}

void DungeonDemoBootstrap::OnUpdate() {
  if (!_system) return;
  _system->Manager.Tick(engine::Time::Delta());
  ShowKeys();
}

Dungeon::Core::DungeonStateMachine* DungeonDemoBootstrap::StateMachine() const {
  return _system ? &_system->StateMachine : nullptr;
}

// Keys -----------------------------------------------------------------------------------------------------

const std::vector<Dungeon::Config::DungeonModeRow>& DungeonDemoBootstrap::GetDungeonModes() {
  // A reference has to be returned even without a system, so this empty list outlives the call.
  static const std::vector<Dungeon::Config::DungeonModeRow> none;
  InitializeRuntime();
  return _system ? _system->Repository.GetModes() : none;
}

int DungeonDemoBootstrap::GetAvailableKeysForMode(const Dungeon::Config::DungeonModeRow& mode) {
  InitializeRuntime();
  return _system ? _system->KeyInventory.GetAvailable(DungeonKeyBucketResolver::Resolve(mode)) : 0;
}

int DungeonDemoBootstrap::GetMaxKeysPerMode() {
  InitializeRuntime();
  return _system ? _system->KeyInventory.MaxPerBucket() : 0;
}

Orvo::DateTime DungeonDemoBootstrap::GetNextKeyRefreshUtc() {
  InitializeRuntime();
  return _system ? _system->KeyInventory.GetNextRefreshUtc() : Orvo::DateUtils::UTCNow();
}

// Puts all modes on one line: a mode with 1 of 2 keys left adds its id and "1/2". The time to the
// next refresh is worked out anew on each update and closes the line.
void DungeonDemoBootstrap::ShowKeys() {
  if (!_txtKeys) return;
  std::string keys;
  for (const auto& mode : GetDungeonModes()) {
    keys += Format("{0} {1}/{2}   ", mode.ModeType, GetAvailableKeysForMode(mode), GetMaxKeysPerMode());
  }
  const double seconds =
      std::chrono::duration<double>(GetNextKeyRefreshUtc() - Orvo::DateUtils::UTCNow()).count();
  _txtKeys->SetText(keys + Orvo::DateUtils::ParseTimeSpanToHHMMSS(seconds));
}

// Runs -----------------------------------------------------------------------------------------------------

void DungeonDemoBootstrap::Enter(std::string modeId) {
  std::string reason;
  if (!TryOpenDungeon(modeId, reason)) Tell(reason);
}

bool DungeonDemoBootstrap::TryOpenDungeon(std::string_view modeId, std::string& failReason) {
  failReason.clear();
  InitializeRuntime();
  if (!_system) return engine::Refuse(failReason, "Dungeon system is not initialized.");
  if (_system->StateMachine.EnterDungeon(modeId, 0, 0)) return true;
  // The state machine's own reason is passed on; the general text is used only when it gave none,
  // so a refusal is never told as an empty line.
  failReason = _system->StateMachine.LastEnterFailReason();
  if (engine::IsBlank(failReason)) failReason = "Cannot open dungeon now.";
  return false;
}

void DungeonDemoBootstrap::KillEnemy() {
  if (_system) _debugCombatSystem->SimulateKillNextEncounter();
}

// The run isn't over when this returns: the manager passes the defeat to the mode, and the next
// Tick sees whether that completed it.
void DungeonDemoBootstrap::DefeatPlayer() {
  if (_system) _debugCombatSystem->SimulatePlayerDefeated();
}

void DungeonDemoBootstrap::ExitDungeon() {
  if (_system) _system->StateMachine.ExitDungeon(Dungeon::Core::DungeonEndReason::ManualExit);
}

// What happens ---------------------------------------------------------------------------------------------

void DungeonDemoBootstrap::ListenToSystem() {
  Dungeon::Core::DungeonStateMachine& states = _system->StateMachine;
  states.OnDungeonEntered.Add(
      this, [this](std::string_view id) { Tell(Format("Entered dungeon modeId={0}", id)); });
  states.OnRunStarted.Add(this, [this](const DungeonRunContext& run) {
    Tell(Format("Run started mode={0} type={0} chapter={1} stage={2} seed={3}", run.Mode.ModeType,
                run.SelectedChapter, run.SelectedStage, run.Seed));
  });
  states.OnStageChanged.Add(this, [this](int stage) { Tell(Format("Stage changed => {0}", stage)); });
  states.OnWaveChanged.Add(this, [this](int wave) { Tell(Format("Wave changed => {0}", wave)); });
  states.OnRewardGranted.Add(this, [this](const RewardGrant& reward) {
    Tell(Format("Reward granted: {0} +{1}", reward.ItemId, reward.Amount));
  });
  states.OnRunEnded.Add(this, &DungeonDemoBootstrap::HandleRunEnded);
  states.OnDungeonExited.Add(this,
                             [this](std::string_view id) { Tell(Format("Exited dungeon modeId={0}", id)); });
}

void DungeonDemoBootstrap::HandleRunEnded(const DungeonRunResult& result) {
  Tell(Format("Run ended mode={0} reason={1} success={2} kills={3} chapter={4} stage={5} wave={6}",
              result.ModeId, result.EndReason, result.IsSuccess, result.KillCount, result.ChapterReached,
              result.StageReached, result.WaveReached));
  for (size_t i = 0; i < result.Rewards.size(); ++i) {
    Tell(Format("Result reward[{0}] {1} +{2}", i, result.Rewards[i].ItemId, result.Rewards[i].Amount));
  }
  DungeonRunResult claimed;
  std::string reason;
  // The manager stores the pending result before it tells of the end, so it can be claimed from
  // within this handler. A lost run is claimed too: it costs no keys and brings no rewards, but
  // its result would block the next run. If keys are missing, the result stays pending.
  if (_system->Manager.TryClaimPendingRunRewards(claimed, reason)) {
    Tell(Format("Auto-claimed {0} rewards.", claimed.Rewards.size()));
  } else if (!engine::IsBlank(reason)) {
    reason = "Auto-claim failed: " + reason;
    engine::Log::Warning("[DungeonDemo] " + reason);
    Show(reason);
  }
}

void DungeonDemoBootstrap::Tell(const std::string& line) {
  engine::Log::Info("[DungeonDemo] " + line);
  Show(line);
}

// The oldest line goes when a nineteenth comes in, so 18 remain. Lines are collected even when
// there is no label to show them.
void DungeonDemoBootstrap::Show(const std::string& line) {
  constexpr size_t ShownLines = 18;
  _story.push_back(line);
  if (_story.size() > ShownLines) _story.erase(_story.begin());
  if (_txtStory) _txtStory->SetText(fmt::format("{}", fmt::join(_story, "\n")));
}

}  // namespace Quillora
