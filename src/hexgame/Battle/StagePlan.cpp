/*
 * Turns the rows of the spawn tables into a plan of waves for each gate, and loads ahead what a
 * stage will show. The single waves and the repeated ones come from two tables but go through the
 * same builder, so both follow the same rules for delays and scales.
 */
#include "hexgame/Battle/StagePlan.h"

#include <algorithm>

#include "engine/scene/Scenes.h"
#include "hexgame/Board/HexGridBehaviour.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/PlayerData/TholmUtils.h"
#include "hexgame/UI/CommonControls.h"
#include "hexgame/UI/Popups.h"

namespace Tarnholm {

using engine::EnumName;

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
    // Rows of the same gate and wave index are gathered in one wave, wherever they stand in the
    // table.
    auto [wave, isNew] = gates[row.GateIndex].try_emplace(row.WaveIndex);
    // The first row sets the delay of the wave, and later rows only count what they have beyond
    // it. Rows with 5 and 8 give a Delay of 5 and offsets of 0 and 3; a later row with 4 gets 0.
    if (isNew) wave->second.Delay = std::max(0.0f, row.WaveDelay);
    // Skipped only after the wave exists, so a row without enemies still makes a wave, which
    // serves as a pause.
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
    // The map yields the waves by rising index and gaps close up: 1, 2 and 5 become the first
    // three.
    for (auto& [index, wave] : waves) plans[gate].Waves.push_back(std::move(wave));
  }
  return plans;
}

void PrepareStage(int stageId) {
  const auto* board = engine::Templates::Find<HexGridBehaviour>("Board");
  const ConfigStageRecord* stage = ConfigManager::Stage->GetStage(stageId);
  // Preparing is only a help, so an unknown stage or a missing board ends it quietly.
  if (!board || !stage) return;
  std::vector<std::string> names{board->LandOf(stage->Chapter), EnumName(PopupName::GamePlay)};
  for (const ConfigStageBuildingRecord& row : ConfigManager::StageBuilding->GetStageBuildings(stageId)) {
    names.push_back(EnumName(row.Id));
  }
  for (int slot = 0; slot < 3; ++slot) {
    const std::string& box = ConfigManager::StageShopPool->GetBoxId(stageId, 0, slot);
    for (const ConfigBoxShopPoolRecord& offer : ConfigManager::BoxShopPool->GetBoxPools(box)) {
      names.push_back(EnumName(offer.Id));
    }
  }
  for (const ConfigTroopRecord& troop : ConfigManager::Troop->Records()) {
    // The name has no star in it, so one row for each kind of troop is enough.
    if (troop.Star == 1) names.push_back(EnumName(troop.Id));
  }
  for (EnemyId enemy : TholmUtils::GetListEnemyIdByStage(stageId)) names.push_back(EnumName(enemy));
  engine::Templates::Prepare(names);
}

}  // namespace Tarnholm
