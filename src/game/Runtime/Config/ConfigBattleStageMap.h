/*
 * Ties a chapter number to the id of its map, in rows that are looked up by chapter.
 */
#pragma once

#include "frameworks/core/ConfigSystem/ConfigDataTable.h"

namespace Quillora {

struct ConfigBattleStageMapRecord {
  int Chapter = 0;
  int MapId = 0;
  DESCRIBED(ConfigBattleStageMapRecord)
};

// The landscape of each chapter.
class ConfigBattleStageMap : public Orvo::ConfigDataTable<ConfigBattleStageMapRecord> {
public:
  // Null if the chapter has no row.
  const ConfigBattleStageMapRecord* Get(int chapter) const;

protected:
  void RebuildIndex() override;
};

}  // namespace Quillora
