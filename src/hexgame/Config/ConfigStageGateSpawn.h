#pragma once

#include "frameworks/core/ConfigSystem/ConfigDataTable.h"

namespace Tarnholm {

// Some enemies of a wave. Rows of the same wave may begin later than it.
struct ConfigStageGateSpawnRecord {
  int Stage = 0;
  int GateIndex = 0;
  int WaveIndex = 0;
  float WaveDelay = 0;  // seconds after the wave before
  std::string EnemyId;  // or several, of which each enemy is one: "Normal1;Range1"
  int Count = 0;
  float SpawnInterval = 0;
  float HpScale = 0;  // times the enemy's own; 0: 1
  float AtkScale = 0;
  DESCRIBED(ConfigStageGateSpawnRecord)
};

// The waves that each gate sends once.
class ConfigStageGateSpawn : public Orvo::ConfigDataTable<ConfigStageGateSpawnRecord> {
public:
  Orvo::RecordList<const ConfigStageGateSpawnRecord> GetStageGateSpawns(int stage) const {
    return GetRecordsByIndex("Stage", stage);
  }

protected:
  void RebuildIndex() override { RebuildIndexByField("Stage", true); }
};

// Those that it repeats afterwards.
class ConfigStageGateSpawnLoop : public ConfigStageGateSpawn {};

}  // namespace Tarnholm
