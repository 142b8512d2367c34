#pragma once

#include "engine/base/Text.h"
#include "frameworks/core/ConfigSystem/ConfigDataTable.h"
#include "game/Runtime/Config/BattleTables.h"
#include "game/Runtime/Config/PetTables.h"

// The tables of the dungeons.

namespace Quillora {

struct ConfigDungeonModeRecord {
  std::string ModeType;  // HammerThief or BossRush
  std::string Name;
  float DurationSec = 0;
  int MaxStages = 0;
  int WavesPerStage = 0;
  std::string EntryCostId;
  std::string SpawnRuleId;
  std::string RewardTableId;
  float CooldownSec = 0;
  std::string UiBackgroundId;
  int GameplayMapId = 0;
  int GameplayMapChapterSeed = 0;  // added, less 1, to the chapter whose map is shown
  DESCRIBED(ConfigDungeonModeRecord)
};

// The dungeons.
class ConfigDungeonMode : public Orvo::ConfigDataTable<ConfigDungeonModeRecord> {
public:
  const ConfigDungeonModeRecord* Get(std::string_view modeType) const;

protected:
  void RebuildIndex() override;
};

struct ConfigDungeonEntryCostRecord {
  std::string Id;
  std::string KeyItemId;
  int KeyAmount = 0;
  int EnergyAmount = 0;
  DESCRIBED(ConfigDungeonEntryCostRecord)
};

// What it takes to enter a dungeon.
class ConfigDungeonEntryCost : public Orvo::ConfigDataTable<ConfigDungeonEntryCostRecord> {
public:
  const ConfigDungeonEntryCostRecord* Get(std::string_view id) const;

protected:
  void RebuildIndex() override;
};

// A group of enemies in a wave of a dungeon.
struct ConfigDungeonStageWaveRecord {
  std::string ModeId;
  int Chapter = 0;
  int Stage = 0;
  int Wave = 0;
  std::string EnemyId;
  std::string EnemySpawnSlots;
  float EnemyHpScale = 0;
  float EnemyAtkScale = 0;
  DESCRIBED(ConfigDungeonStageWaveRecord)
};

// The stages of all dungeons.
class ConfigDungeonStageWave : public Orvo::ConfigDataTable<ConfigDungeonStageWaveRecord> {
public:
  // The wave's first group; here the letter case of the mode counts.
  const ConfigDungeonStageWaveRecord* Get(std::string_view modeId, int chapter, int stage, int wave) const;
  const ConfigDungeonStageWaveRecord* Get(std::string_view modeId, int stage, int wave) const {
    return Get(modeId, 1, stage, wave);
  }

  // 0 for what isn't there.
  int GetMaxChapter(std::string_view modeId) const;
  int GetMaxStage(std::string_view modeId, int chapter) const;
  int GetMaxStage(std::string_view modeId) const;  // the stages of all chapters together
  int GetMaxWave(std::string_view modeId, int chapter, int stage) const;
  int GetMaxWave(std::string_view modeId, int stage) const { return GetMaxWave(modeId, 1, stage); }

  static int NormalizeIndex(int value) { return WaveKey::NormalizeIndex(value); }

protected:
  void RebuildIndex() override;

private:
  const WaveNumbers& NumbersOf(std::string_view modeId) const;

  engine::AnyCaseMap<WaveNumbers> _numbersByMode;
};

struct ConfigDungeonStageRewardRecord {
  std::string ModeId;
  int Chapter = 0;
  int Stage = 0;
  int Gold = 0;
  int Essence = 0;
  DESCRIBED(ConfigDungeonStageRewardRecord)
};

// What a cleared dungeon stage pays.
class ConfigDungeonStageReward : public Orvo::ConfigDataTable<ConfigDungeonStageRewardRecord> {
public:
  Orvo::RecordList<const ConfigDungeonStageRewardRecord> GetByMode(std::string_view modeId) const;

protected:
  void RebuildIndex() override;
};

struct ConfigDungeonBossEggProbabilityRecord {
  std::string ModeId;
  int Level = 0;
  int UnlockChapter = 0;
  int UnlockStage = 0;
  std::string RarityWeights;  // "60;30;10" from Common on, or "Common:60;Epic:10"
  DESCRIBED(ConfigDungeonBossEggProbabilityRecord)

  // By rarity; at least 0 each.
  const PetRarityWeights& ParseRarityWeights() const;

private:
  mutable PetRarityWeights _cachedWeights;
  mutable std::string _cachedWeightsSource;
};

// Which eggs the bosses leave behind, by how far the player got.
class ConfigDungeonBossEggProbability : public Orvo::ConfigDataTable<ConfigDungeonBossEggProbabilityRecord> {
public:
  Orvo::RecordList<const ConfigDungeonBossEggProbabilityRecord> GetByMode(std::string_view modeId) const;
  // The row with the latest unlock point that this progress has reached; before the first one, that.
  const ConfigDungeonBossEggProbabilityRecord* ResolveForProgress(std::string_view modeId, int chapter,
                                                                  int stage) const;

protected:
  void RebuildIndex() override;
};

}  // namespace Quillora
