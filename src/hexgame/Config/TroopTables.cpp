#include "hexgame/Config/TroopTables.h"

namespace Tarnholm {

DESCRIBE_ENUM(TroopId, None, Soldier, Archer, Cavalry, Wizard)
DESCRIBE_ENUM(UnitClass, None, Warrior, Ranger, Knight, Sorcerer)
DESCRIBE_ENUM(TroopRarity, None, Rare, Epic, Legendary)
DESCRIBE_ENUM(EquipmentType, None, Blacksmith, Armory, Stables)
DESCRIBE_ENUM(EquipmentId, None, Soldier_Sword, Soldier_SmallShield, Archer_Bow, Archer_BowQuiver,
              Cavalry_Spear, Cavalry_Horse, Axeman_Axe, Axeman_NorseShield, Berserker_Greatsword,
              Berserker_MetalShield, Arbalist_Crossbow, Arbalist_CrossbowQuiver, HogRiders_Mace,
              HogRiders_Hog, Gunner_Pistol, Gunner_AmmoBag, DragonKnight_FlameSword, DragonKnight_Dragon)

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

EquipmentId ConfigTroopEquipment::GetEquipmentId(TroopId id, EquipmentType type) const {
  auto found = _byTroopAndType.find(GetKey(id, type));
  return found == _byTroopAndType.end() ? EquipmentId::None : found->second;
}

void ConfigTroopEquipment::RebuildIndex() {
  _byTroopAndType.clear();
  for (const ConfigTroopEquipmentRecord& row : Records()) {
    _byTroopAndType[GetKey(row.TroopId, row.EquipmentType)] = row.EquipmentId;
  }
}

std::string ConfigBuildingWorkshop::GetKey(std::string_view id, int star) {
  return MakeKey(id, star);
}

Orvo::RecordList<const ConfigBuildingWorkshopRecord> ConfigBuildingWorkshop::GetByIdAndStar(
    std::string_view id, int star) const {
  auto found = _byIdStar.find(GetKey(id, star));
  if (found == _byIdStar.end()) return {};
  return Orvo::RecordList<const ConfigBuildingWorkshopRecord>(found->second);
}

void ConfigBuildingWorkshop::RebuildIndex() {
  _byIdStar.clear();
  for (ConfigBuildingWorkshopRecord& record : OwnRecords()) {
    if (!record.Id.empty()) _byIdStar[GetKey(record.Id, record.Star)].push_back(&record);
  }
}

}  // namespace Tarnholm
