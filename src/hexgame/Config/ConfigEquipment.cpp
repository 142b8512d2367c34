/*
 * Describes the equipment record's fields and picks out the items of one type and star by going
 * through all rows.
 */
#include "hexgame/Config/ConfigEquipment.h"

namespace Tarnholm {

DESCRIBE(ConfigEquipmentRecord) {
  FIELDS(Id, Type, WeaponType, Star, ExBonus, AttackRange, AttackSpeed, MaxReloadCount, ReloadTime);
}

std::vector<const ConfigEquipmentRecord*> ConfigEquipment::GetListByType(EquipmentType type, int star) const {
  std::vector<const ConfigEquipmentRecord*> items;
  for (const ConfigEquipmentRecord& item : Records()) {
    // The caller gets pointers into the table and owns none of the records.
    if (item.Type == type && item.Star == star) items.push_back(&item);
  }
  return items;
}

}  // namespace Tarnholm
