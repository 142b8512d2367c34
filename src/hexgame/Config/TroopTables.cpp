/*
 * Describes the tables of troops and their equipment and answers queries on them. Searches by
 * class, rarity or type go through all rows, while equipment of a troop and bonuses of a workshop
 * are found through maps with text keys. Each RebuildIndex fills its map with the GetKey that the
 * lookup uses, and has to run after the rows change and before the next lookup.
 */
#include "hexgame/Config/TroopTables.h"

namespace Tarnholm {

DESCRIBE(ConfigTroopRecord) {
  FIELDS(Id, Class, Rarity, Star, HP, Attack, Speed, CritRate, CritDamage);
}
DESCRIBE(ConfigTroopLevelRecord) {
  FIELDS(Level, HpAddPercent, AttackAddPercent, CostCoin, Stage);
}
DESCRIBE(ConfigTroopUnlockRecord) {
  FIELDS(Id, Stage);
}
DESCRIBE(ConfigEquipmentRecord) {
  FIELDS(Id, Type, WeaponType, Star, ExBonus, AttackRange, AttackSpeed, MaxReloadCount, ReloadTime);
}
DESCRIBE(ConfigTroopEquipmentRecord) {
  FIELDS(TroopId, EquipmentType, EquipmentId);
}
DESCRIBE(ConfigBuildingWorkshopRecord) {
  FIELDS(Id, Star, EquipmentType, EquipmentStar, AddHPPercent, AddAtkPercent, AddSpeedValue);
}

// The pointers lead to the table's rows, so they are valid only as long as those stay in place.
std::vector<const ConfigTroopRecord*> ConfigTroop::GetListTroopByClass(UnitClass unitClass, int star) const {
  std::vector<const ConfigTroopRecord*> troops;
  for (const ConfigTroopRecord& troop : Records()) {
    if (troop.Class == unitClass && troop.Star == star) troops.push_back(&troop);
  }
  return troops;
}

std::vector<const ConfigTroopRecord*> ConfigTroop::GetListTroopByRarity(TroopRarity rarity, int star) const {
  std::vector<const ConfigTroopRecord*> troops;
  for (const ConfigTroopRecord& troop : Records()) {
    if (troop.Rarity == rarity && troop.Star == star) troops.push_back(&troop);
  }
  return troops;
}

// Star 1 stands for the whole troop here, which avoids repeating an id for its higher stars.
std::vector<TroopId> ConfigTroop::GetListTroopByRarity(TroopRarity rarity) const {
  std::vector<TroopId> ids;
  for (const ConfigTroopRecord* troop : GetListTroopByRarity(rarity, 1)) ids.push_back(troop->Id);
  return ids;
}

std::vector<const ConfigEquipmentRecord*> ConfigEquipment::GetListByType(EquipmentType type, int star) const {
  std::vector<const ConfigEquipmentRecord*> items;
  for (const ConfigEquipmentRecord& item : Records()) {
    if (item.Type == type && item.Star == star) items.push_back(&item);
  }
  return items;
}

std::string ConfigTroopEquipment::GetKey(TroopId id, EquipmentType type) {
  return MakeKey(engine::EnumName(id), engine::EnumName(type));
}

// Gives None if the table has no row for the pair.
EquipmentId ConfigTroopEquipment::GetEquipmentId(TroopId id, EquipmentType type) const {
  auto found = _byTroopAndType.find(GetKey(id, type));
  return found == _byTroopAndType.end() ? EquipmentId::None : found->second;
}

void ConfigTroopEquipment::RebuildIndex() {
  _byTroopAndType.clear();
  for (const ConfigTroopEquipmentRecord& row : Records()) {
    // A later row with the same pair overrides an earlier one.
    _byTroopAndType[GetKey(row.TroopId, row.EquipmentType)] = row.EquipmentId;
  }
}

std::string ConfigBuildingWorkshop::GetKey(std::string_view id, int star) {
  return MakeKey(id, star);
}

// Returns every row of the id at exactly this star, with no fallback to a lower one.
Orvo::RecordList<const ConfigBuildingWorkshopRecord> ConfigBuildingWorkshop::GetByIdAndStar(
    std::string_view id, int star) const {
  auto found = _byIdStar.find(GetKey(id, star));
  if (found == _byIdStar.end()) return {};
  return Orvo::RecordList<const ConfigBuildingWorkshopRecord>(found->second);
}

void ConfigBuildingWorkshop::RebuildIndex() {
  // The lists below are only appended to, so a second rebuild would otherwise double them and keep
  // outdated pointers.
  _byIdStar.clear();
  for (ConfigBuildingWorkshopRecord& record : OwnRecords()) {
    // Rows without an Id cannot be looked up.
    if (!record.Id.empty()) _byIdStar[GetKey(record.Id, record.Star)].push_back(&record);
  }
}

}  // namespace Tarnholm
