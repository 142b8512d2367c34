#pragma once

#include <optional>
#include <vector>

#include "engine/base/Text.h"
#include "game/Runtime/Dungeon/Core/IDungeonMode.h"
#include "game/Runtime/Dungeon/Modes/DungeonWaveSpawnPlan.h"

namespace Quillora::Dungeon::Modes {

// Waves in a row: each waits in a room of its own, comes when the wizard walks in, and is over when all of it
// is dead. The last one ends the run. There is no time limit.
class SequentialWaveDungeonModeBase : public Core::IDungeonMode {
public:
  int CurrentChapter() const override { return _isCompleted ? 0 : _selectedChapter; }
  int CurrentStage() const override { return _isCompleted ? 0 : _selectedStage; }
  int CurrentWave() const override;  // between two waves that which comes next
  int ChapterReached() const override { return _selectedChapter; }
  int StageReached() const override { return _selectedStage; }
  int WaveReached() const override { return _waveReached; }
  int KillCount() const override { return _killCount; }
  bool IsCompleted() const override { return _isCompleted; }
  Core::DungeonEndReason EndReason() const override { return _endReason; }

  void Initialize(const Core::DungeonRunContext& context) override { _context.emplace(context); }
  void StartRun() override;
  void Tick(float deltaTime) override;
  void OnEnemyKilled(std::string_view enemyId) override;
  void OnPlayerDefeated() override { Complete(Core::DungeonEndReason::PlayerDefeated); }
  void ForceEnd(Core::DungeonEndReason reason) override { Complete(reason); }

protected:
  virtual std::vector<std::string_view> EncounterTags() const = 0;

private:
  bool IsWaveOnField() const { return _activeWaveIndex >= 0; }
  void TrySpawnNextWave();
  void SpawnWave(int index);
  void Complete(Core::DungeonEndReason reason);

  std::optional<Core::DungeonRunContext> _context;
  std::vector<DungeonWaveSpawnPlan> _wavePlans;
  engine::AnyCaseMap<int> _remainingEnemiesById;
  int _activeWaveIndex = -1;  // -1: none is on the field
  int _nextWaveToSpawnIndex = 0;
  int _remainingEnemiesInWave = 0;
  int _selectedChapter = 1, _selectedStage = 1;
  int _waveReached = 0;
  int _killCount = 0;
  bool _isCompleted = false;
  Core::DungeonEndReason _endReason = Core::DungeonEndReason::None;
};

}  // namespace Quillora::Dungeon::Modes
