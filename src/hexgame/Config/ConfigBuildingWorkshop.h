#pragma once

#include <map>
#include <vector>

#include "frameworks/core/ConfigSystem/ConfigDataTable.h"
#include "hexgame/Config/TroopIds.h"

namespace Tarnholm {

// An item that a workshop gives to the troops of the barracks next to it, and what comes with it.
struct ConfigBuildingWorkshopRecord {
  std::string Id;  // the workshop's
  int Star = 0;
  Tarnholm::EquipmentType EquipmentType = Tarnholm::EquipmentType::None;
  int EquipmentStar = 0;
  float AddHPPercent = 0;  // fractions
  float AddAtkPercent = 0;
  float AddSpeedValue = 0;
  DESCRIBED(ConfigBuildingWorkshopRecord)
};

class ConfigBuildingWorkshop : public Orvo::ConfigDataTable<ConfigBuildingWorkshopRecord> {
public:
  static std::string GetKey(std::string_view id, int star);
  // A workshop has several rows at each star.
  Orvo::RecordList<const ConfigBuildingWorkshopRecord> GetByIdAndStar(std::string_view id, int star) const;

protected:
  void RebuildIndex() override;

private:
  std::map<std::string, std::vector<void*>> _byIdStar;
};

}  // namespace Tarnholm
