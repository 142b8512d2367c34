#pragma once

#include <string>

#include "TDFramework/Projectiles/ProjectileData.h"

namespace TD {

enum class WeaponType { None = -1, Melee, Ranged };
DESCRIBED_ENUM(WeaponType)
enum class ProjectileShootMultipleType { Cone, MultiTarget, Rain };
DESCRIBED_ENUM(ProjectileShootMultipleType)

struct WeaponMeleeData {
  int Penetration = 1;         // most targets of one attack; 0: all in range
  float DealDamageMoment = 0;  // seconds into the attack
  DealDamageData DamageData;
  // Kept with the record; a melee attack makes no explosion.
  bool CreateExplosion = false;
  TextId ExplosionId;
  ExplosionData Explosion;
  DESCRIBED(WeaponMeleeData)
};

struct WeaponRangedData {
  int ProjectileNumber = 1;
  float ShootMoment = 0;  // seconds into the attack
  TD::ProjectileShootMultipleType ProjectileShootMultipleType = TD::ProjectileShootMultipleType::Cone;
  float ConeSpreadAngle = 30;  // degrees in all
  float RainHeight = 5;
  TextId ProjectileId;
  TD::ProjectileData ProjectileData;
  DESCRIBED(WeaponRangedData)
};

struct WeaponData {
  TD::WeaponType WeaponType = TD::WeaponType::Melee;
  float AttackSpeed = 1;  // attacks a second
  float AttackRange = 1;
  int MaxReloadCount = 0;  // uses before a reload; 0: never
  float ReloadTime = 0;
  bool IsPlayWeaponAnim = true;
  bool IsPlayUnitAnim = true;
  std::string WeaponAnim;
  std::string UnitAnim;
  WeaponMeleeData MeleeData;
  WeaponRangedData RangedData;
  LifestealData LifeSteal;
  DESCRIBED(WeaponData)
};

// What spells and pets add to a weapon.
struct WeaponBonus {
  float AttackAddPercent = 0;
  float AttackSpeedAddPercent = 0;
  float AttackSpeedAddValue = 0;
  float AttackRangeAddPercent = 0;
  float AttackRangeAddValue = 0;
  float ProjectileSpeedAddPercent = 0;
  float ProjectileSpeedAddValue = 0;
  float LifeStealAddPercent = 0;
  float DoubleCastChance = 0;  // used between 0 and 1
  int DoubleCastRepeatCount = 0;
  float DoubleCastInterval = 0;
  DESCRIBED(WeaponBonus)

  void Merge(const WeaponBonus& other);
  void RemoveMerge(const WeaponBonus& other);
};

}  // namespace TD
