#pragma once

#include <map>
#include <vector>

#include "frameworks/core/ConfigSystem/ConfigDataTable.h"
#include "game/Runtime/Config/WaveNumbers.h"

namespace Quillora {

// A group of enemies in a room. Rooms ("waves") may have several groups.
struct ConfigBattleStageWaveRecord {
  int Chapter = 0;
  int Stage = 0;
  int Wave = 0;
  std::string EnemyUnitId;
  std::string EnemySpawnSlots;  // "1;5;9"
  float EnemyHpScale = 0;
  float EnemyAtkScale = 0;
  int64_t RewardGold = 0;  // for each enemy killed in the room
  int64_t RewardGem = 0;   // for the cleared room
  int StageUniqueId = 0;   // the stage's place among all stages, whatever the file says
  DESCRIBED(ConfigBattleStageWaveRecord)
};

// The campaign: chapters of stages of rooms. Numbers below 1 count as 1; without a chapter the first is
// meant.
class ConfigBattleStageWave : public Orvo::ConfigDataTable<ConfigBattleStageWaveRecord> {
public:
  using Record = ConfigBattleStageWaveRecord;

  const Record* Get(int chapter, int stage, int wave) const;  // the room's first group
  const Record* Get(int stage, int wave) const { return Get(1, stage, wave); }
  // Puts the room's groups into the buffer, in table order, and gives their number.
  int CopyRecords(int chapter, int stage, int wave, std::vector<const Record*>& buffer) const;

  // 0 for what isn't there, but there is always a first chapter.
  int GetMaxChapter() const;
  int GetMaxStage(int chapter = 1) const { return _numbers.GetMaxStage(chapter); }
  int GetMaxWave(int chapter, int stage) const { return _numbers.GetMaxWave(chapter, stage); }
  int GetMaxWave(int stage) const { return GetMaxWave(1, stage); }
  int GetStageUniqueId(int chapter, int stage) const;

  static int NormalizeIndex(int value) { return WaveKey::NormalizeIndex(value); }

protected:
  void RebuildIndex() override;

private:
  std::map<WaveKey, std::vector<const Record*>> _recordsByWaveKey;
  WaveNumbers _numbers;
};

}  // namespace Quillora
