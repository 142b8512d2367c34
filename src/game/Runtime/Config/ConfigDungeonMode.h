#pragma once

#include "frameworks/core/ConfigSystem/ConfigDataTable.h"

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

}  // namespace Quillora
