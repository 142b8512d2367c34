#pragma once

#include <string_view>

namespace TD {
class Weapon;
}

namespace Quillora {

struct ConfigAttackSpellWeaponRecord;
struct VelmoraItem;

// Makes a weapon that of an attack spell.
struct VelmoraSpellWeaponConfigApplier {
  // Without a table row the weapon keeps the numbers of its template.
  static void Apply(TD::Weapon& weapon, const ConfigAttackSpellWeaponRecord* weaponConfig,
                    const VelmoraItem& spell);
  static void ApplyWeaponData(TD::Weapon& weapon, const ConfigAttackSpellWeaponRecord& weaponConfig);
  // Its hits count as that element's.
  static void ApplySpellElement(TD::Weapon& weapon, std::string_view element);
};

}  // namespace Quillora
