#pragma once

#include <vector>

#include "TDFramework/Weapons/WeaponData.h"
#include "hexgame/Config/IdStarTable.h"
#include "hexgame/Config/TroopIds.h"

namespace Tarnholm {

// An item that troops wear. Those of the blacksmith are weapons and say how one fights with them.
struct ConfigEquipmentRecord {
  EquipmentId Id = EquipmentId::None;
  EquipmentType Type = EquipmentType::None;
  TD::WeaponType WeaponType = TD::WeaponType::None;
  int Star = 0;
  float ExBonus = 0;
  float AttackRange = 0;
  float AttackSpeed = 0;
  int MaxReloadCount = 0;
  float ReloadTime = 0;
  DESCRIBED(ConfigEquipmentRecord)
};

class ConfigEquipment : public IdStarTable<ConfigEquipmentRecord> {
public:
  const ConfigEquipmentRecord* GetEquipment(EquipmentId id, int star) const { return Find(id, star); }
  std::vector<const ConfigEquipmentRecord*> GetListByType(EquipmentType type, int star) const;
};

}  // namespace Tarnholm
