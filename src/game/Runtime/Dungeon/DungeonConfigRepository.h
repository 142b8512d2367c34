#pragma once

#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/Text.h"
#include "game/Runtime/Config/BattleTables.h"

// The rows of the dungeon tables, with their values put in order: texts trimmed, numbers within their range.

namespace Quillora::Dungeon::Config {

inline namespace Models {

struct DungeonModeRow {
  std::string ModeType;  // its id
  std::string Name;
  float DurationSec = 0;
  int MaxStages = 0;
  int WavesPerStage = 1;
  std::string EntryCostId;
  float CooldownSec = 0;
  std::string UiBackgroundId;
  int GameplayMapId = 0;
  int GameplayMapChapterSeed = 0;
};

struct EntryCostRow {
  std::string Id;
  std::string KeyItemId;
  int KeyAmount = 0;
  int EnergyAmount = 0;

  // How many keys one entry costs.
  int Keys() const { return KeyItemId.empty() ? 0 : KeyAmount; }
};

// One kind of enemy in a wave.
struct StageWaveRow {
  std::string ModeId;
  int Chapter = 1;
  int Stage = 1;
  int Wave = 1;
  std::string EnemyId;
  std::string EnemySpawnSlots;
  float EnemyHpScale = 1;
  float EnemyAtkScale = 1;
};

struct StageRewardRow {
  std::string ModeId;
  int Chapter = 1;
  int Stage = 1;
  int Gold = 0;
  int Essence = 0;
};

}  // namespace Models

// The dungeon tables, checked and ready for look-ups. Numbers count from 1, lower ones are read as 1; modes
// are found in any letter case.
//
// A mode's stages are also numbered through all of its chapters: the stage ordinal. Progress is counted so.
class DungeonConfigRepository {
public:
  // Throws a std::runtime_error that tells what is wrong with which row; then nothing here is to be used.
  void LoadAll();

  const std::vector<DungeonModeRow>& GetModes() const { return _modes; }
  // None for what isn't there.
  const DungeonModeRow* GetMode(std::string_view modeKey) const;
  const EntryCostRow* GetEntryCost(std::string_view entryCostId) const;

  // 0 for what isn't there.
  int GetMaxChapter(std::string_view modeId) const;
  int GetMaxStage(std::string_view modeId, int chapter) const;
  int GetMaxStage(std::string_view modeId) const;  // of all chapters together
  int GetMaxWave(std::string_view modeId, int chapter, int stage) const;

  // The wave's rows, one for each kind of enemy, in the table's order; returns how many there are.
  int CopyStageWaves(std::string_view modeId, int chapter, int stage, int wave,
                     std::vector<const StageWaveRow*>& buffer) const;
  const StageWaveRow* GetStageWave(std::string_view modeId, int chapter, int stage, int wave) const;

  const StageRewardRow* TryGetStageReward(std::string_view modeId, int chapter, int stage) const;

  // False and 1 for what isn't there.
  bool TryGetStageOrdinal(std::string_view modeId, int chapter, int stage, int& ordinalStage) const;
  bool TryGetChapterStageByOrdinal(std::string_view modeId, int ordinalStage, int& chapter, int& stage) const;

private:
  using ChapterStage = std::pair<int, int>;
  struct ModeStages {
    std::map<WaveKey, std::vector<StageWaveRow>> Waves;
    WaveNumbers Numbers;
    std::map<ChapterStage, StageRewardRow> Rewards;
    std::vector<ChapterStage> Ordinals;  // the first one is ordinal 1
  };

  void LoadModes();
  void LoadEntryCosts();
  void LoadStageWaves();
  void LoadStageRewards();
  void Validate() const;
  void ValidateStages(const std::string& modeId) const;
  const ModeStages& StagesOf(std::string_view modeId) const;

  std::vector<DungeonModeRow> _modes;
  std::vector<EntryCostRow> _entryCosts;
  engine::AnyCaseMap<ModeStages> _stagesByMode;
};

}  // namespace Quillora::Dungeon::Config
