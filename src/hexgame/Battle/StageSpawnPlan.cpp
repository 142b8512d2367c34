/*
 * Turns a stage's flat spawn rows into a plan for each gate. The usual table and the loop table go
 * through the same grouping, where rows with the same gate and wave index end up in one wave.
 * Waves come out in order of their index, whatever the order of the rows.
 */
#include "hexgame/Battle/StageSpawnPlan.h"

#include <algorithm>

#include "hexgame/Config/ConfigManager.h"

namespace Tarnholm {

DESCRIBE(StageHexCoord) {
  FIELDS(Q, R);
}

GateConfigMap BuildGateConfigMap(int stageId) {
  return BuildGateConfigMapFromRecords(ConfigManager::StageGateSpawn->GetStageGateSpawns(stageId));
}

GateConfigMap BuildGateLoopConfigMap(int stageId) {
  return BuildGateConfigMapFromRecords(ConfigManager::StageGateSpawnLoop->GetStageGateSpawns(stageId));
}

GateConfigMap BuildGateConfigMapFromRecords(Orvo::RecordList<const ConfigStageGateSpawnRecord> rows) {
  std::map<int, std::map<int, StageSpawnWave>> gates;  // their waves, by index
  for (const ConfigStageGateSpawnRecord& row : rows) {
    auto [wave, isNew] = gates[row.GateIndex].try_emplace(row.WaveIndex);
    // The first row of a wave sets its delay, and later rows are measured from it: delays 5, then
    // 8 give a wave delay of 5 and offsets 0 and 3.
    if (isNew) wave->second.Delay = std::max(0.0f, row.WaveDelay);
    // The wave has been made by now, so a row without enemies still gives a pause of its own.
    if (row.EnemyId.empty() || row.Count <= 0) continue;
    wave->second.Spawns.push_back({.EnemyId = row.EnemyId,
                                   .Count = row.Count,
                                   .SpawnInterval = std::max(0.0f, row.SpawnInterval),
                                   .HpScale = row.HpScale > 0 ? row.HpScale : 1,
                                   .AtkScale = row.AtkScale > 0 ? row.AtkScale : 1,
                                   .DelayOffset = std::max(0.0f, row.WaveDelay - wave->second.Delay)});
  }
  GateConfigMap plans;
  for (auto& [gate, waves] : gates) {
    // Gaps close here: waves 1, 2 and 5 become the first three of the list.
    for (auto& [index, wave] : waves) plans[gate].Waves.push_back(std::move(wave));
  }
  return plans;
}

}  // namespace Tarnholm
