/*
 * Describes the rows that tie items to troops and finds an item through a map keyed by troop and
 * equipment type.
 */
#include "hexgame/Config/ConfigTroopEquipment.h"

#include "hexgame/Config/IdStarTable.h"

namespace Tarnholm {

DESCRIBE(ConfigTroopEquipmentRecord) {
  FIELDS(TroopId, EquipmentType, EquipmentId);
}

std::string ConfigTroopEquipment::GetKey(TroopId id, EquipmentType type) {
  return MakeKey(engine::EnumName(id), engine::EnumName(type));
}

EquipmentId ConfigTroopEquipment::GetEquipmentId(TroopId id, EquipmentType type) const {
  auto found = _byTroopAndType.find(GetKey(id, type));
  // A pair without a row gives None, just as a row that names None does.
  return found == _byTroopAndType.end() ? EquipmentId::None : found->second;
}

void ConfigTroopEquipment::RebuildIndex() {
  // Without this, pairs that are gone from the rows would still be found.
  _byTroopAndType.clear();
  for (const ConfigTroopEquipmentRecord& row : Records()) {
    _byTroopAndType[GetKey(row.TroopId, row.EquipmentType)] = row.EquipmentId;
  }
}

}  // namespace Tarnholm
