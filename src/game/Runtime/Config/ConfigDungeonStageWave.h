#pragma once

#include "engine/base/Text.h"
#include "frameworks/core/ConfigSystem/ConfigDataTable.h"
#include "game/Runtime/Config/WaveNumbers.h"

namespace Quillora {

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

}  // namespace Quillora
