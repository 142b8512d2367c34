/*
 * Holds the gold and essence that a stage of a dungeon mode pays, in rows that are fetched by
 * mode.
 */
#pragma once

#include "frameworks/core/ConfigSystem/ConfigDataTable.h"

namespace Quillora {

struct ConfigDungeonStageRewardRecord {
  std::string ModeId;
  // Chapter and stage stay as the table has them; this class doesn't raise 0 to 1.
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

}  // namespace Quillora
