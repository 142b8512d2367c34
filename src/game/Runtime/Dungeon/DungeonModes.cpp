/*
 * Turns the stage tables into a list of wave plans and plays that list against the combat system,
 * one wave at a time. StartRun builds the plans and sends the first wave; reported kills then
 * empty its counters, and a later Tick sends the next one once the player has reached its room.
 * The death of the last wave, a defeat and a forced end all finish in Complete. Initialize must
 * come before StartRun, and StartRun before Tick. The factory at the end picks the mode class by
 * its type text.
 */
#include "game/Runtime/Dungeon/DungeonModes.h"

#include <algorithm>
#include <stdexcept>

#include "game/Runtime/Config/BattleTables.h"
#include "game/Runtime/Dungeon/DungeonConfigRepository.h"
#include "game/Runtime/Dungeon/DungeonSystem.h"

namespace Quillora::Dungeon::Modes {

using Core::DungeonEndReason;

namespace {

const std::vector<int> DEFAULT_SLOTS = {6};  // on the lane

// Looks for the first wave of this stage, then for that of chapter 1, stage 1, and settles for a
// fixed id when the mode has neither.
std::string ResolveFallbackEnemyId(const Core::DungeonRunContext& context, int chapter, int stage) {
  const std::string& mode = context.Mode.ModeType;
  const Config::StageWaveRow* row = context.ConfigRepository.GetStageWave(mode, chapter, stage, 1);
  if (!row) row = context.ConfigRepository.GetStageWave(mode, 1, 1, 1);
  return row ? row->EnemyId : "Slime";
}

}  // namespace

std::vector<DungeonWaveSpawnPlan> DungeonWaveSpawnPlanBuilder::Build(const Core::DungeonRunContext& context,
                                                                     int selectedChapter, int selectedStage) {
  const int chapter = std::max(selectedChapter, 1), stage = std::max(selectedStage, 1);
  const Config::DungeonConfigRepository& tables = context.ConfigRepository;

  std::vector<DungeonWaveSpawnPlan> plans;
  std::vector<const Config::StageWaveRow*> rows;
  const int waves = tables.GetMaxWave(context.Mode.ModeType, chapter, stage);
  for (int wave = 1; wave <= waves; ++wave) {
    // Gaps in the table's wave numbers are closed: rows for waves 1 and 3 become display waves 1
    // and 2, the second with SourceWave 3. DisplayWave is also the room to reach, so a gap kept
    // here would make the player walk through a room without enemies.
    if (tables.CopyStageWaves(context.Mode.ModeType, chapter, stage, wave, rows) == 0) continue;
    DungeonWaveSpawnPlan plan{static_cast<int>(plans.size()) + 1, chapter, stage, wave, {}};
    for (const Config::StageWaveRow* row : rows) {
      std::vector<int> slots = ParseSpawnSlots(row->EnemySpawnSlots);
      plan.SpawnEntries.push_back(
          {row->EnemyId, row->EnemyHpScale, row->EnemyAtkScale, slots.empty() ? DEFAULT_SLOTS : slots});
    }
    plans.push_back(std::move(plan));
  }

  if (!plans.empty()) return plans;
  // With WavesPerStage at 0 or below the list stays empty, which StartRun turns into
  // InvalidConfig.
  for (int wave = 1; wave <= context.Mode.WavesPerStage; ++wave) {
    plans.push_back({wave,
                     chapter,
                     stage,
                     wave,
                     {{ResolveFallbackEnemyId(context, chapter, stage), 1, 1, DEFAULT_SLOTS}}});
  }
  return plans;
}

void SequentialWaveDungeonModeBase::StartRun() {
  if (!_context) throw std::logic_error(std::string(ModeType()) + "Mode is not initialized.");
  _selectedChapter = std::max(_context->SelectedChapter, 1);
  _selectedStage = std::max(_context->SelectedStage, 1);
  _wavePlans = DungeonWaveSpawnPlanBuilder::Build(*_context, _selectedChapter, _selectedStage);
  if (_wavePlans.empty()) return Complete(DungeonEndReason::InvalidConfig);
  // The first wave doesn't wait for its room; the later ones do.
  SpawnWave(0);
}

int SequentialWaveDungeonModeBase::CurrentWave() const {
  if (_isCompleted) return 0;
  // While a wave fights this is its own index, since SpawnWave sets both indices alike. It moves
  // on when the wave dies, so between waves it names the next one.
  const auto index = static_cast<size_t>(_nextWaveToSpawnIndex);
  return index < _wavePlans.size() ? _wavePlans[index].DisplayWave : 1;
}

void SequentialWaveDungeonModeBase::Tick(float deltaTime) {
  // The index is in range here: clearing the last wave completes the run before it could be used
  // past the end.
  if (!_isCompleted && !IsWaveOnField()) TrySpawnNextWave();
}

void SequentialWaveDungeonModeBase::TrySpawnNextWave() {
  const int room = std::max(_context->CombatSystem.GetCurrentRoomIndex(), 1);
  const DungeonWaveSpawnPlan& next = _wavePlans[static_cast<size_t>(_nextWaveToSpawnIndex)];
  // A player who is already further on gets the wave too: wave 2 comes in room 3 as well.
  if (room >= next.DisplayWave) SpawnWave(_nextWaveToSpawnIndex);
}

void SequentialWaveDungeonModeBase::SpawnWave(int index) {
  const DungeonWaveSpawnPlan& plan = _wavePlans[static_cast<size_t>(index)];
  // Indices and counters must be complete before the first StartEncounter, because a death can be
  // reported from within that call. Counted one by one, the first such death would bring the total
  // to 0 and end the wave early.
  _activeWaveIndex = _nextWaveToSpawnIndex = index;
  _remainingEnemiesInWave = 0;
  _remainingEnemiesById.clear();
  for (const DungeonWaveSpawnEntry& entry : plan.SpawnEntries) {
    const int count = static_cast<int>(entry.SpawnSlots.size());
    // Rows with the same enemy share a counter: slots {5, 6} in one and {7} in another make 3.
    _remainingEnemiesById[entry.EnemyId] += count;
    _remainingEnemiesInWave += count;
  }
  if (_remainingEnemiesInWave == 0) return Complete(DungeonEndReason::InvalidConfig);

  for (const DungeonWaveSpawnEntry& entry : plan.SpawnEntries) {
    for (int slot : entry.SpawnSlots) {
      // Those who can't be spawned die at once, and may have ended the wave.
      if (_activeWaveIndex != index) return;
      _context->CombatSystem.StartEncounter({.EnemyId = entry.EnemyId,
                                             .Stage = plan.SourceStage,
                                             .Wave = plan.DisplayWave,
                                             .SpawnSlot = slot,
                                             .Stats = {entry.Hp, entry.Atk},
                                             .Tags = EncounterTags()});
    }
  }
}

void SequentialWaveDungeonModeBase::OnEnemyKilled(std::string_view enemyId) {
  if (_isCompleted || !IsWaveOnField()) return;
  auto remaining = _remainingEnemiesById.find(enemyId);
  // Kills beyond the planned number of an id are ignored, so they can't use up the count of
  // another enemy or raise the kill count.
  if (remaining == _remainingEnemiesById.end() || remaining->second <= 0) return;
  ++_killCount;
  --remaining->second;
  if (--_remainingEnemiesInWave > 0) return;
  // Counts cleared waves: a defeat during wave 3 leaves 2 here.
  _waveReached = std::max(_waveReached, _wavePlans[static_cast<size_t>(_activeWaveIndex)].DisplayWave);
  _activeWaveIndex = -1;
  if (++_nextWaveToSpawnIndex == static_cast<int>(_wavePlans.size())) Complete(DungeonEndReason::Completed);
}

// The first reason stays; later calls change nothing. None is replaced, so a completed run has a
// real reason to report. Resetting the active wave also stops a spawn loop that is still under
// way.
void SequentialWaveDungeonModeBase::Complete(DungeonEndReason reason) {
  if (_isCompleted) return;
  _isCompleted = true;
  _endReason = reason == DungeonEndReason::None ? DungeonEndReason::ManualExit : reason;
  _activeWaveIndex = -1;
}

DungeonModeFactory::DungeonModeFactory() {
  Register(DungeonModeType::HammerThief, [] { return std::make_unique<HammerThiefMode>(); });
  Register(DungeonModeType::BossRush, [] { return std::make_unique<BossRushMode>(); });
}

// Goes through the config text, so both overloads fill the same map and can replace each other's
// entries.
void DungeonModeFactory::Register(DungeonModeType modeType, Creator creator) {
  Register(DungeonModeTypeExtensions::ToConfigValue(modeType), std::move(creator));
}

void DungeonModeFactory::Register(std::string_view modeType, Creator creator) {
  if (engine::IsBlank(modeType)) throw std::invalid_argument("modeType is required.");
  _creators.insert_or_assign(std::string(modeType), std::move(creator));
}

std::unique_ptr<Core::IDungeonMode> DungeonModeFactory::Create(std::string_view modeType) const {
  auto found = _creators.find(modeType);
  // The creator runs on each call, so runs don't share a mode object or its counters.
  return found == _creators.end() ? nullptr : found->second();
}

}  // namespace Quillora::Dungeon::Modes
