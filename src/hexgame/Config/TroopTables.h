#pragma once

#include <map>
#include <string>
#include <vector>

#include "TDFramework/Weapons/Weapon.h"
#include "engine/describe/Describe.h"
#include "frameworks/core/ConfigSystem/ConfigDataTable.h"
#include "hexgame/Config/BuildingTables.h"

// The tables of troops and what they wear.

namespace Tarnholm {

// The name of each is also that of its unit template and of its rig's skin.
enum class TroopId { None, Soldier, Archer, Cavalry, Wizard };

enum class UnitClass { None, Warrior, Ranger, Knight, Sorcerer };

enum class TroopRarity { None, Rare, Epic, Legendary };

// The workshop that makes an item. The blacksmith's are weapons.
enum class EquipmentType { None, Blacksmith, Armory, Stables };

// The name of each is also that of its weapon template and of the skin that shows it.
enum class EquipmentId {
  None,
  Soldier_Sword,
  Soldier_SmallShield,
  Archer_Bow,
  Archer_BowQuiver,
  Cavalry_Spear,
  Cavalry_Horse,
  Axeman_Axe,
  Axeman_NorseShield,
  Berserker_Greatsword,
  Berserker_MetalShield,
  Arbalist_Crossbow,
  Arbalist_CrossbowQuiver,
  HogRiders_Mace,
  HogRiders_Hog,
  Gunner_Pistol,
  Gunner_AmmoBag,
  DragonKnight_FlameSword,
  DragonKnight_Dragon
};

// A troop's own strength at one star.
struct ConfigTroopRecord {
  TroopId Id = TroopId::None;
  UnitClass Class = UnitClass::None;
  TroopRarity Rarity = TroopRarity::None;
  int Star = 0;
  double HP = 0;
  double Attack = 0;
  float Speed = 0;
  float CritRate = 0;
  float CritDamage = 0;
  DESCRIBED(ConfigTroopRecord)
};

class ConfigTroop : public IdStarTable<ConfigTroopRecord> {
public:
  const ConfigTroopRecord* GetTroop(TroopId id, int star) const { return Find(id, star); }
  // In the order of the table.
  std::vector<const ConfigTroopRecord*> GetListTroopByClass(UnitClass unitClass, int star) const;
  std::vector<const ConfigTroopRecord*> GetListTroopByRarity(TroopRarity rarity, int star) const;
  std::vector<TroopId> GetListTroopByRarity(TroopRarity rarity) const;
};

// What a troop's level adds, and what it takes to get there from the level below.
struct ConfigTroopLevelRecord {
  int Level = 0;
  float HpAddPercent = 0;  // fractions
  float AttackAddPercent = 0;
  int CostCoin = 0;
  int Stage = 0;  // to be reached first
  DESCRIBED(ConfigTroopLevelRecord)
};

class ConfigTroopLevel : public Orvo::ConfigDataTable<ConfigTroopLevelRecord> {
public:
  const ConfigTroopLevelRecord* GetTroopLevel(int level) const { return GetRecordByIndex("Level", level); }

protected:
  void RebuildIndex() override { RebuildIndexByField("Level"); }
};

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
  void RebuildIndex() override { RebuildIndexByField("Id"); }
};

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
