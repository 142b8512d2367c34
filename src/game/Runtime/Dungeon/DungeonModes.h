#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Text.h"
#include "game/Runtime/Data/VelmoraDefine.h"
#include "game/Runtime/Dungeon/DungeonRun.h"

// The rules of each kind of dungeon, and the waves that it sends.

namespace Quillora::Dungeon::Core {

// The rules of one run. The manager makes a new one for each, ticks it until it is completed, and reads it
// once more then.
class IDungeonMode {
public:
  virtual ~IDungeonMode() = default;

  virtual std::string_view ModeType() const = 0;

  // What the run shows now; 0 once it is completed.
  virtual int CurrentChapter() const = 0;
  virtual int CurrentStage() const = 0;
  virtual int CurrentWave() const = 0;

  // For the result.
  virtual int ChapterReached() const = 0;
  virtual int StageReached() const = 0;
  virtual int WaveReached() const = 0;
  virtual int KillCount() const = 0;

  virtual bool IsCompleted() const = 0;
  virtual DungeonEndReason EndReason() const = 0;  // None while it runs

  virtual void Initialize(const DungeonRunContext& context) = 0;
  virtual void StartRun() = 0;  // may complete the run at once
  virtual void Tick(float deltaTime) = 0;
  virtual void OnEnemyKilled(std::string_view enemyId) = 0;
  virtual void OnPlayerDefeated() = 0;
  virtual void ForceEnd(DungeonEndReason reason) = 0;  // unless it has ended
};

}  // namespace Quillora::Dungeon::Core

namespace Quillora::Dungeon::Modes {

// One kind of enemy in a wave.
struct DungeonWaveSpawnEntry {
  std::string EnemyId;
  float Hp = 1;  // these multiply what it has
  float Atk = 1;
  std::vector<int> SpawnSlots;  // one enemy at each
};

// A wave as it is played.
struct DungeonWaveSpawnPlan {
  int DisplayWave = 1;  // also the room in which it waits
  int SourceChapter = 1, SourceStage = 1, SourceWave = 1;
  std::vector<DungeonWaveSpawnEntry> SpawnEntries;
};

// Reads from the tables what a run will meet.
struct DungeonWaveSpawnPlanBuilder {
  // A stage without rows has as many waves as its mode says, of one enemy each.
  static std::vector<DungeonWaveSpawnPlan> Build(const Core::DungeonRunContext& context, int selectedChapter,
                                                 int selectedStage);
};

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

// Few enemies, and huge ones; they leave eggs behind.
class BossRushMode : public SequentialWaveDungeonModeBase {
public:
  std::string_view ModeType() const override { return "BossRush"; }

protected:
  std::vector<std::string_view> EncounterTags() const override { return {"dungeon", "boss_rush"}; }
};

// Many quick ones, who have gold and essence.
class HammerThiefMode : public SequentialWaveDungeonModeBase {
public:
  std::string_view ModeType() const override { return "HammerThief"; }

protected:
  std::vector<std::string_view> EncounterTags() const override { return {"dungeon", "hammer_thief"}; }
};

// Makes the rules of a run by the type that the table gives its mode, in any letter case.
class DungeonModeFactory {
public:
  using Creator = std::function<std::unique_ptr<Core::IDungeonMode>()>;

  DungeonModeFactory();  // knows the game's two
  void Register(DungeonModeType modeType, Creator creator);
  void Register(std::string_view modeType, Creator creator);                    // in place of an earlier one
  std::unique_ptr<Core::IDungeonMode> Create(std::string_view modeType) const;  // none for an unknown type

private:
  engine::AnyCaseMap<Creator> _creators;
};

}  // namespace Quillora::Dungeon::Modes
