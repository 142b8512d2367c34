/*
 * Plays the planned waves one after another. StartRun builds the plans and spawns the first wave
 * at once; later ones come from Tick, which compares the current room with the next plan while the
 * field is empty. OnEnemyKilled counts a wave down and, after its last enemy, either moves on to
 * the next or completes the run. Initialize has to come first, then StartRun, as Tick reads the
 * plans.
 */
#include "game/Runtime/Dungeon/Modes/SequentialWaveDungeonModeBase.h"

#include <algorithm>
#include <stdexcept>

#include "game/Runtime/Dungeon/Integration/ICombatSystem.h"
#include "game/Runtime/Dungeon/Modes/DungeonWaveSpawnPlanBuilder.h"

namespace Quillora::Dungeon::Modes {

using Core::DungeonEndReason;

void SequentialWaveDungeonModeBase::StartRun() {
  if (!_context) throw std::logic_error(std::string(ModeType()) + "Mode is not initialized.");
  _selectedChapter = std::max(_context->SelectedChapter, 1);
  _selectedStage = std::max(_context->SelectedStage, 1);
  _wavePlans = DungeonWaveSpawnPlanBuilder::Build(*_context, _selectedChapter, _selectedStage);
  if (_wavePlans.empty()) return Complete(DungeonEndReason::InvalidConfig);
  SpawnWave(0);
}

int SequentialWaveDungeonModeBase::CurrentWave() const {
  // 0 once the run is over, and 1 as long as there are no plans.
  if (_isCompleted) return 0;
  const auto index = static_cast<size_t>(_nextWaveToSpawnIndex);
  return index < _wavePlans.size() ? _wavePlans[index].DisplayWave : 1;
}

void SequentialWaveDungeonModeBase::Tick(float deltaTime) {
  if (!_isCompleted && !IsWaveOnField()) TrySpawnNextWave();
}

void SequentialWaveDungeonModeBase::TrySpawnNextWave() {
  const int room = std::max(_context->CombatSystem.GetCurrentRoomIndex(), 1);
  const DungeonWaveSpawnPlan& next = _wavePlans[static_cast<size_t>(_nextWaveToSpawnIndex)];
  // A wave displayed as 2 comes from room 2 on, also if the wizard is already further.
  if (room >= next.DisplayWave) SpawnWave(_nextWaveToSpawnIndex);
}

void SequentialWaveDungeonModeBase::SpawnWave(int index) {
  const DungeonWaveSpawnPlan& plan = _wavePlans[static_cast<size_t>(index)];
  _activeWaveIndex = _nextWaveToSpawnIndex = index;
  _remainingEnemiesInWave = 0;
  _remainingEnemiesById.clear();
  // All are counted before the first is spawned, as a kill may be reported from within
  // StartEncounter. Entries with the same enemy share a count: 2 slots and 1 slot make 3.
  for (const DungeonWaveSpawnEntry& entry : plan.SpawnEntries) {
    const int count = static_cast<int>(entry.SpawnSlots.size());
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
  // Strangers to the wave, and more kills of a kind than it has, don't count.
  if (remaining == _remainingEnemiesById.end() || remaining->second <= 0) return;
  ++_killCount;
  --remaining->second;
  if (--_remainingEnemiesInWave > 0) return;
  _waveReached = std::max(_waveReached, _wavePlans[static_cast<size_t>(_activeWaveIndex)].DisplayWave);
  _activeWaveIndex = -1;
  // With 3 plans, the end of the wave at index 2 makes this 3, and the run is completed.
  if (++_nextWaveToSpawnIndex == static_cast<int>(_wavePlans.size())) Complete(DungeonEndReason::Completed);
}

void SequentialWaveDungeonModeBase::Complete(DungeonEndReason reason) {
  // The first reason stands: a defeat after the last wave changes nothing.
  if (_isCompleted) return;
  _isCompleted = true;
  _endReason = reason == DungeonEndReason::None ? DungeonEndReason::ManualExit : reason;
  _activeWaveIndex = -1;
}

}  // namespace Quillora::Dungeon::Modes
