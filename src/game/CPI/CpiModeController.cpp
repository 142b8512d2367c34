/*
 * Runs a self-contained battle mode on top of the regular game. Initialize swaps in the mode's
 * enemy table, brings up the game and loads the stage; StartMode then stores the spells, sets up
 * the map and spawns the first wave. Each update checks the wizard, advances the waves and ends
 * the run through PauseRun, as completed or failed. What was borrowed or replaced, namely floating
 * texts, spells and enemy table, is given back on destruction.
 */
#include "game/CPI/CpiModeController.h"

#include <fmt/format.h>

#include <algorithm>

#include "TDFramework/Core/TDObjectManager.h"
#include "engine/app/Driver.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/time/Time.h"
#include "frameworks/core/Utils/AssetLoader.h"
#include "game/Runtime/Battle/VelmoraBattleManager.h"
#include "game/Runtime/Systems/VelmoraPrototypeGame.h"
#include "game/Runtime/UI/CommonControls.h"

namespace Quillora::Cpi {

DESCRIBE(CpiModeController) {
  FIELDS(_prototypeGame, _battleManager, _floatingTextManager, _enemyConfigCsv, _autoStartOnPlay);
  METHODS(StartMode);
}

static engine::Ref<CpiModeController> current;

// Scripts wait for it: wait Film = CompletedPaused
static const bool added = [] {
  engine::Driver::AddValue(
      "Film", [] { return current ? fmt::format("\"{}\"", engine::EnumName(current->RunState())) : "null"; });
  return true;
}();

void CpiModeController::LogError(std::string_view text) const {
  engine::Log::Error(fmt::format("[{}] {}", _name, text), this);
}

void CpiModeController::LogWarning(std::string_view text) const {
  engine::Log::Warning(fmt::format("[{}] {}", _name, text), this);
}

// Life -----------------------------------------------------------------------------------------------------

void CpiModeController::OnStart() {
  current = this;
  if (Initialize() && _autoStartOnPlay) StartMode();
}

void CpiModeController::OnUpdate() {
  TickRuntime(engine::Time::Delta());
}

void CpiModeController::OnDestroy() {
  LendFloatingTexts(false);
  RestoreSpells();
  RestoreTables();
}

// Freezes shots in the air too, and the weapons, which would go on while their wizard stands still.
static void FreezeField(bool frozen) {
  if (TD::TDObjectManager* field = TD::TDObjectManager::Instance()) field->IsPause = frozen;
}

// Returns false so that callers can return it directly. Initialize may be tried again and again,
// so a reason that repeats is logged once.
bool CpiModeController::Refuse(std::string_view reason) {
  if (_lastRefusal != reason) LogError(reason);
  _lastRefusal = reason;
  RestoreTables();
  // The campaign would play on behind the mode's screen.
  if (VelmoraBattleManager* battle = _prototypeGame ? _prototypeGame->BattleManager() : nullptr) {
    battle->PauseByExternalSystem();
  }
  FreezeField(true);
  return false;
}

bool CpiModeController::Initialize() {
  if (_initialized) return true;
  if (!_prototypeGame) return Refuse("Missing VelmoraPrototypeGame reference.");
  if (!_prototypeGame->IsCPI()) return Refuse("The game would save this mode's spells: set its IsCPI.");
  std::string error;
  // Swapped before the game's runtime is initialized, so the mode's enemies are in place by then.
  if (!TrySwapTables(error)) return Refuse(error);
  _prototypeGame->InitializeRuntime();
  if (!_battleManager) _battleManager = _prototypeGame->BattleManager();
  if (!_battleManager) return Refuse("Missing VelmoraBattleManager reference.");
  if (!TryLoadScript(_stage, error)) return Refuse("Config load failed: " + error);
  _waves.Prewarm();
  _runState = CpiRunState::Idle;
  // Set only at the very end: after a refusal the next call goes through all steps again.
  _initialized = true;
  OnInitialized();
  return true;
}

bool CpiModeController::TrySwapTables(std::string& error) {
  // A valid _ownEnemies means the swap is already done. RestoreTables empties it, which lets a
  // later attempt apply the table anew.
  if (_ownEnemies.IsValid() || VelmoraEnemyConfigOverride::TryApply(_enemyConfigCsv, _ownEnemies, error))
    return true;
  return engine::Refuse(error, "Dedicated enemy config override failed: " + error);
}

void CpiModeController::RestoreTables() {
  VelmoraEnemyConfigOverride::Restore(_ownEnemies);
  _ownEnemies = {};
}

void CpiModeController::KeepSpells() {
  const VelmoraInventorySystem* book = _prototypeGame->Inventory();
  // An existing snapshot is never overwritten, as it holds the spells from before the run.
  if (book && !_ownSpells) _ownSpells = Spells{book->CreateSlotSnapshot(), book->EquippedSlotIndex()};
}

// Silently: the battle may be on its way out too.
void CpiModeController::RestoreSpells() {
  VelmoraInventorySystem* book = _prototypeGame ? _prototypeGame->Inventory() : nullptr;
  if (book && _ownSpells) book->ApplyPresetSlots(_ownSpells->Slots, _ownSpells->EquippedSlotIndex, false);
  _ownSpells.reset();
}

void CpiModeController::LendFloatingTexts(bool lend) {
  // The flag makes repeated calls harmless, so PauseRun and OnDestroy may both take the texts
  // back.
  if (!_battleManager || !_floatingTextManager || lend == _hasLentFloatingTexts) return;
  if (lend) _floatingTextManager->SetWorldCamera(_battleManager->BattleCamera());
  _battleManager->SetFloatingTextManager(lend ? _floatingTextManager.Get() : nullptr);
  _hasLentFloatingTexts = lend;
}

// A run ----------------------------------------------------------------------------------------------------

bool CpiModeController::StartMode() {
  if (!Initialize()) return false;
  // A run in progress goes on; it is not restarted.
  if (IsRunning()) return true;
  if (_waves.Count() == 0) {
    LogError("Wave config has no valid wave group.");
    return false;
  }

  // Must come before KeepSpells, or the snapshot would contain what the last run left in the
  // slots.
  RestoreSpells();  // those of the last run
  KeepSpells();
  _waves.Restart();
  ResetRun();
  _battleManager->ConfigureExternalCombatMap(_stage.MapId, _stage.MapStageSeed, _stage.RoomCount,
                                             _stage.StartRoom);
  _battleManager->EnterExternalCombatMode();
  _battleManager->ResumeFromExternalSystem();
  // Refuse may have frozen the field in an earlier attempt.
  FreezeField(false);
  LendFloatingTexts(true);

  // Set before the first wave, because PauseRun ignores a run that isn't running. Listeners hear
  // of it only once the wave has spawned, so a failed start reports nothing but FailedPaused.
  _runState = CpiRunState::Running;
  if (!BeginRun() || !TryStartNextWave()) {
    PauseRun(CpiRunState::FailedPaused);
    return false;
  }
  OnRunStateChanged(_runState);
  TellWave();
  return true;
}

void CpiModeController::PauseRun(CpiRunState state) {
  // The first ending counts; later ones change nothing.
  if (!IsRunning()) return;
  _runState = state;
  _waves.ClearPending();
  if (_battleManager) _battleManager->PauseByExternalSystem();
  LendFloatingTexts(false);
  if (_battleManager && state == CpiRunState::CompletedPaused) _battleManager->Celebrate();
  // Comes last, so listeners find the battle paused and may start a new run without having it
  // undone here.
  OnRunStateChanged(state);
}

TD::Unit* CpiModeController::Wizard() const {
  TD::Unit* wizard = _battleManager ? _battleManager->MainUnit() : nullptr;
  return wizard && wizard->IsAlive() ? wizard : nullptr;
}

void CpiModeController::TickRuntime(float dt) {
  if (!_initialized || !IsRunning()) return;
  if (!Wizard()) return PauseRun(CpiRunState::FailedPaused);
  UpdateWaves(dt);
  // Asked again, because UpdateWaves may just have ended the run, and a completed one must not
  // turn into a failure.
  if (IsRunning() && !TickRun(dt)) PauseRun(CpiRunState::FailedPaused);
}

void CpiModeController::UpdateWaves(float dt) {
  if (_waves.IsActive()) {
    _waves.Tick(*_battleManager, dt);
    if (_waves.IsActive()) return;
    if (_waves.IsOver()) return PauseRun(CpiRunState::CompletedPaused);
    // No return here: if the wizard already stands in the next room, the next wave starts in the
    // same frame.
    TellWave();
  }
  if (_battleManager->GetMainUnitRoomIndex() < RequiredRoom()) return;
  if (!TryStartNextWave()) return PauseRun(CpiRunState::FailedPaused);
  TellWave();
}

bool CpiModeController::TryStartNextWave() {
  if (_waves.SpawnNext(*_battleManager)) return true;
  LogWarning(fmt::format("Wave {} spawned zero enemies.", _waves.Next() + 1));
  return false;
}

int CpiModeController::RequiredRoom() const {
  // One room further per wave, up to the last: with StartRoom 1 and RoomCount 4, Next() values 0,
  // 1 and 5 give rooms 1, 2 and 4. Waves beyond that are fought in the last room.
  return _stage.StartRoom + std::min(_waves.Next(), _stage.RoomCount - _stage.StartRoom);
}

}  // namespace Quillora::Cpi
