/*
 * Lists the fields of each weapon record for the description macros and does the arithmetic by
 * which one bonus record is added to another or taken out again.
 */
#include "TDFramework/Weapons/WeaponData.h"

#include "TDFramework/Core/FieldSums.h"

namespace TD {

DESCRIBE_ENUM(WeaponType, None, Melee, Ranged)
DESCRIBE_ENUM(ProjectileShootMultipleType, Cone, MultiTarget, Rain)

DESCRIBE(WeaponMeleeData) {
  FIELDS(Penetration, DealDamageMoment, DamageData, CreateExplosion, ExplosionId, Explosion);
}
DESCRIBE(WeaponRangedData) {
  FIELDS(ProjectileNumber, ShootMoment, ProjectileShootMultipleType, ConeSpreadAngle, RainHeight,
         ProjectileId, ProjectileData);
}
DESCRIBE(WeaponData) {
  FIELDS(WeaponType, AttackSpeed, AttackRange, MaxReloadCount, ReloadTime, IsPlayWeaponAnim, IsPlayUnitAnim,
         WeaponAnim, UnitAnim, MeleeData, RangedData, LifeSteal);
}
DESCRIBE(WeaponBonus) {
  FIELDS(AttackAddPercent, AttackSpeedAddPercent, AttackSpeedAddValue, AttackRangeAddPercent,
         AttackRangeAddValue, ProjectileSpeedAddPercent, ProjectileSpeedAddValue, LifeStealAddPercent,
         DoubleCastChance, DoubleCastRepeatCount, DoubleCastInterval);
}

void WeaponBonus::Merge(const WeaponBonus& other) {
  AddFields(*this, other);
}
// Adds the same fields with the factor -1. It undoes a Merge only while other holds the values it
// was merged with: 10 merged with 5 gives 15, and removing 5 gives 10 again.
void WeaponBonus::RemoveMerge(const WeaponBonus& other) {
  AddFields(*this, other, -1);
}

}  // namespace TD
