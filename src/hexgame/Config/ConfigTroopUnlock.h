/*
 * Tells at which stage a troop arrives, with one indexed lookup by the troop's id.
 */
#pragma once

#include "frameworks/core/ConfigSystem/ConfigDataTable.h"
#include "hexgame/Config/TroopIds.h"

namespace Tarnholm {

// The stage that brings a troop.
struct ConfigTroopUnlockRecord {
  TroopId Id = TroopId::None;
  int Stage = 0;
  DESCRIBED(ConfigTroopUnlockRecord)
};

class ConfigTroopUnlock : public Orvo::ConfigDataTable<ConfigTroopUnlockRecord> {
public:
  const ConfigTroopUnlockRecord* GetTroopUnlock(TroopId id) const { return GetRecordByIndex("Id", id); }

protected:
  // Must name the field that GetTroopUnlock asks for, or its lookup has no index.
  void RebuildIndex() override { RebuildIndexByField("Id"); }
};

}  // namespace Tarnholm
