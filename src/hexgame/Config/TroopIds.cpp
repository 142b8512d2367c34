/*
 * Lists the constants of the troop and equipment enums by name.
 */
#include "hexgame/Config/TroopIds.h"

namespace Tarnholm {

// ConfigTroopEquipment::GetKey joins names of TroopId and EquipmentType into its keys. It uses the
// same names for filling and searching, so they have to be distinct within each enum.
DESCRIBE_ENUM(TroopId, None, Soldier, Archer, Cavalry, Wizard)
DESCRIBE_ENUM(UnitClass, None, Warrior, Ranger, Knight, Sorcerer)
DESCRIBE_ENUM(TroopRarity, None, Rare, Epic, Legendary)
DESCRIBE_ENUM(EquipmentType, None, Blacksmith, Armory, Stables)
DESCRIBE_ENUM(EquipmentId, None, Soldier_Sword, Soldier_SmallShield, Archer_Bow, Archer_BowQuiver,
              Cavalry_Spear, Cavalry_Horse, Axeman_Axe, Axeman_NorseShield, Berserker_Greatsword,
              Berserker_MetalShield, Arbalist_Crossbow, Arbalist_CrossbowQuiver, HogRiders_Mace,
              HogRiders_Hog, Gunner_Pistol, Gunner_AmmoBag, DragonKnight_FlameSword, DragonKnight_Dragon)

}  // namespace Tarnholm
