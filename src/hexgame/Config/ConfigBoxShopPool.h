#pragma once

#include "frameworks/core/ConfigSystem/ConfigDataTable.h"
#include "hexgame/Config/BuildingIds.h"

namespace Tarnholm {

// A building that a box of the shop may offer.
struct ConfigBoxShopPoolRecord {
  std::string BoxId;
  BuildingId Id = BuildingId::Castle;
  int Star = 0;
  int Rate = 0;      // its weight among the others
  int MaxCount = 0;  // times in a battle; 0: any
  DESCRIBED(ConfigBoxShopPoolRecord)
};

class ConfigBoxShopPool : public Orvo::ConfigDataTable<ConfigBoxShopPoolRecord> {
public:
  Orvo::RecordList<const ConfigBoxShopPoolRecord> GetBoxPools(std::string_view boxId) const {
    return GetRecordsByIndex("BoxId", boxId);
  }

protected:
  void RebuildIndex() override { RebuildIndexByField("BoxId", true); }
};

}  // namespace Tarnholm
