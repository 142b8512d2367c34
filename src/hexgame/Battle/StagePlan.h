#pragma once

#include <map>
#include <string>
#include <vector>

#include "hexgame/Config/StageTables.h"

// What the tables plan for a stage: whom each gate sends, and when.

namespace Tarnholm {

// A cell of the board as scenes write it.
struct StageHexCoord {
  int Q = 0, R = 0;
  DESCRIBED(StageHexCoord)
};

// Enemies of one kind that come one after the other.
struct StageSpawnEntry {
  std::string EnemyId;  // or several, of which each enemy is one: "Normal1;Range1"
  int Count = 1;
  float SpawnInterval = 0;
  float HpScale = 1;
  float AtkScale = 1;
  float DelayOffset = 0;  // seconds after the wave's beginning
};

struct StageSpawnWave {
  float Delay = 0;  // seconds from the beginning of the wave before to that of this one
  std::vector<StageSpawnEntry> Spawns;
};

// What one gate sends.
struct StageGateSpawnConfig {
  StageHexCoord Coord;
  std::vector<StageSpawnWave> Waves;
};

// The plans of a stage's gates, by gate index.
using GateConfigMap = std::map<int, StageGateSpawnConfig>;
GateConfigMap BuildGateConfigMap(int stageId);      // the waves that come once
GateConfigMap BuildGateLoopConfigMap(int stageId);  // those that are repeated afterwards
GateConfigMap BuildGateConfigMapFromRecords(Orvo::RecordList<const ConfigStageGateSpawnRecord> rows);

// What the first frames of a battle there need is made ready while the player is still on the map.
void PrepareStage(int stageId);

}  // namespace Tarnholm
