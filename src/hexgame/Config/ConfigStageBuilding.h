#pragma once

#include "frameworks/core/ConfigSystem/ConfigDataTable.h"
#include "hexgame/Config/BuildingIds.h"

namespace Tarnholm {

// A building that stands on a stage's board from the start.
struct ConfigStageBuildingRecord {
  int Stage = 0;
  BuildingId Id = BuildingId::Castle;
  int Star = 0;  // below 2: 1
  int Q = 0, R = 0;
  int GateIndex = 0;  // a gate's key in the tables of waves
  bool Locked = false;
  DESCRIBED(ConfigStageBuildingRecord)
};

class ConfigStageBuilding : public Orvo::ConfigDataTable<ConfigStageBuildingRecord> {
public:
  Orvo::RecordList<const ConfigStageBuildingRecord> GetStageBuildings(int stage) const {
    return GetRecordsByIndex("Stage", stage);
  }

protected:
  void RebuildIndex() override { RebuildIndexByField("Stage", true); }
};

}  // namespace Tarnholm
