#pragma once

#include "TDFramework/Units/UnitStat.h"
#include "TDFramework/Weapons/WeaponData.h"
#include "game/Runtime/Data/VelmoraItem.h"

namespace TD {
class Weapon;
}

namespace Quillora {

// Turns the extra stats of spells into the bonuses of the combat core. Spells that have none yet roll them
// now.
struct VelmoraSpellBonusBuilder {
  // Of all these spells together; their owner has it.
  static TD::UnitStatBonus BuildUnitStatBonus(const VelmoraItems& spells);
  static void MergeUnitStatBonus(TD::UnitStatBonus& target, VelmoraItem& spell);
  // Only the spell's own weapon has that.
  static TD::WeaponBonus BuildWeaponBonus(VelmoraItem& spell);

  static bool HasWeaponBonus(const TD::WeaponBonus& bonus);
  static void ApplyWeaponBonus(TD::Weapon& weapon, const TD::WeaponBonus& bonus);  // on top of what it has
};

}  // namespace Quillora
