#pragma once

#include "TDFramework/Core/CombatMath.h"
#include "TDFramework/Core/VisualEffects.h"

namespace TD {

// A unit's regeneration.
struct HealthOTData {
  double Amount = 0;       // per tick
  float MaxHpPercent = 0;  // of the maximum, added to each tick
  float Interval = 0;      // seconds
  TDEffect Effect;
  DESCRIBED(HealthOTData)
};

struct LifestealData {
  float Percent = 0;  // of impact damage, as a fraction
  TDEffect Effect;
  DESCRIBED(LifestealData)
};

struct UnitStat {
  double MaxHP = 0;
  float Speed = 0;
  double Attack = 0;
  float CritRate = 0;    // chance, 0 to 1
  float CritDamage = 1;  // on top of the damage: 1 doubles it
  float BlockRate = 0;   // chance, 0 to 1
  HealthOTData HPRecover;
  LifestealData LifeSteal;
  DESCRIBED(UnitStat)
};

// What buffs, spells and pets add to a unit's stats. Percent fields are fractions: 0.1 is +10 %.
struct UnitStatBonus {
  float HPAddPercent = 0;
  double HPAddValue = 0;
  float SpeedAddPercent = 0;
  float SpeedAddValue = 0;
  float AttackAddPercent = 0;
  double AttackAddValue = 0;
  float CritRateAddPercent = 0;
  float CritRateAddValue = 0;
  float CritDamageAddPercent = 0;
  float CritDamageAddValue = 0;
  float BlockRateAddPercent = 0;
  float BlockRateAddValue = 0;
  float TakeDamageAddPercent = 0;
  double TakeDamageAddValue = 0;
  float HealAddPercent = 0;
  double HealAddValue = 0;
  float HPRecoveryAddPercent = 0;
  float HPRecoveryAddValue = 0;
  float LifeStealAddPercent = 0;
  float LifeStealPercentAddValue = 0;
  double HPShield = 0;  // absorbs impacts until it is used up
  float ReflectDamagePercent = 0;
  ElementValues<float> DctDamageElementAddPercent;
  ElementValues<double> DctDamageElementAddValue;
  ElementValues<float> DctTakeDamageElementAddPercent;
  ElementValues<double> DctTakeDamageElementAddValue;
  DESCRIBED(UnitStatBonus)

  void Merge(const UnitStatBonus& other);
  void RemoveMerge(const UnitStatBonus& other);  // the shield doesn't go below 0
};

}  // namespace TD
