#pragma once

#include <map>
#include <string>

#include "frameworks/core/ConfigSystem/ConfigDataTable.h"
#include "hexgame/Config/TroopIds.h"

namespace Tarnholm {

// Which item a troop gets from which workshop.
struct ConfigTroopEquipmentRecord {
  Tarnholm::TroopId TroopId = Tarnholm::TroopId::None;
  Tarnholm::EquipmentType EquipmentType = Tarnholm::EquipmentType::None;
  Tarnholm::EquipmentId EquipmentId = Tarnholm::EquipmentId::None;
  DESCRIBED(ConfigTroopEquipmentRecord)
};

class ConfigTroopEquipment : public Orvo::ConfigDataTable<ConfigTroopEquipmentRecord> {
public:
  static std::string GetKey(TroopId id, EquipmentType type);  // "Soldier_Blacksmith"
  EquipmentId GetEquipmentId(TroopId id, EquipmentType type) const;

protected:
  void RebuildIndex() override;

private:
  std::map<std::string, EquipmentId> _byTroopAndType;  // of two rows for the same, the later one
};

}  // namespace Tarnholm
