#pragma once

#include "frameworks/core/ConfigSystem/ConfigDataTable.h"

namespace Tarnholm {

struct ConfigNameAndDescriptionRecord {
  std::string
      Id;  // of a building, troop or item; Blacksmith_Buff has what a blacksmith does for its neighbours
  std::string Name;
  std::string Description;  // may hold {0}
  DESCRIBED(ConfigNameAndDescriptionRecord)
};

// The texts that players read about things.
class ConfigNameAndDescription : public Orvo::ConfigDataTable<ConfigNameAndDescriptionRecord> {
public:
  const ConfigNameAndDescriptionRecord* GetById(std::string_view id) const {
    return GetRecordByIndex("Id", id);
  }

protected:
  void RebuildIndex() override { RebuildIndexByField("Id"); }
};

}  // namespace Tarnholm
