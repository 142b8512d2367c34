#pragma once

#include "engine/describe/Describe.h"

namespace Tarnholm {

// The name of each is also that of its unit template and of its rig's skin.
enum class TroopId { None, Soldier, Archer, Cavalry, Wizard };
DESCRIBED_ENUM(TroopId)

enum class UnitClass { None, Warrior, Ranger, Knight, Sorcerer };
DESCRIBED_ENUM(UnitClass)

enum class TroopRarity { None, Rare, Epic, Legendary };
DESCRIBED_ENUM(TroopRarity)

// The workshop that makes an item. The blacksmith's are weapons.
enum class EquipmentType { None, Blacksmith, Armory, Stables };
DESCRIBED_ENUM(EquipmentType)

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
DESCRIBED_ENUM(EquipmentId)

}  // namespace Tarnholm
