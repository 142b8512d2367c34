/*
 * Writes a table row and a spell's element into a weapon's data, then has the weapon take over its
 * range. The row overrides number by number, so whatever it leaves out stays as the weapon had it.
 */
#include "game/Runtime/Battle/Loadout/VelmoraSpellWeaponConfigApplier.h"

#include "TDFramework/Weapons/Weapon.h"
#include "game/Runtime/Config/ConfigAttackSpellWeapon.h"
#include "game/Runtime/Data/VelmoraItem.h"

namespace Quillora {

void VelmoraSpellWeaponConfigApplier::Apply(TD::Weapon& weapon,
                                            const ConfigAttackSpellWeaponRecord* weaponConfig,
                                            const VelmoraItem& spell) {
  if (weaponConfig) ApplyWeaponData(weapon, *weaponConfig);
  ApplySpellElement(weapon, spell.GetElement());
  // Stands last because the row may have changed AttackRange.
  weapon.ApplyAttackRange();
}

void VelmoraSpellWeaponConfigApplier::ApplyWeaponData(TD::Weapon& weapon,
                                                      const ConfigAttackSpellWeaponRecord& weaponConfig) {
  TD::WeaponData& data = weapon.Data();
  if (weaponConfig.AttackSpeed > 0) data.AttackSpeed = weaponConfig.AttackSpeed;
  if (weaponConfig.AttackRange > 0) data.AttackRange = weaponConfig.AttackRange;
  // For the reload numbers zero is a real value and only a negative one is skipped; for the others
  // zero is skipped too.
  if (weaponConfig.MaxReloadCount >= 0) data.MaxReloadCount = weaponConfig.MaxReloadCount;
  if (weaponConfig.ReloadTime >= 0) data.ReloadTime = weaponConfig.ReloadTime;
  if (weaponConfig.ProjectileNumber > 0) data.RangedData.ProjectileNumber = weaponConfig.ProjectileNumber;
  if (weaponConfig.Penetration > 0) {
    data.MeleeData.Penetration = weaponConfig.Penetration;
    data.RangedData.ProjectileData.Penetration = weaponConfig.Penetration;
  }
}

void VelmoraSpellWeaponConfigApplier::ApplySpellElement(TD::Weapon& weapon, std::string_view element) {
  TD::WeaponData& data = weapon.Data();
  TD::ProjectileData& shot = data.RangedData.ProjectileData;
  // Whatever isn't ranged counts as melee here. A ranged weapon whose shot deals no collision
  // damage gets no element.
  if (data.WeaponType != TD::WeaponType::Ranged) {
    data.MeleeData.DamageData.Impact.Element = element;
  } else if (shot.DealCollisionDamage) {
    shot.CollisionDamage.Impact.Element = element;
  }
}

}  // namespace Quillora
