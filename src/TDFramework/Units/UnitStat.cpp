#include "TDFramework/Units/UnitStat.h"

#include <algorithm>

#include "TDFramework/Core/FieldSums.h"

namespace TD {

DESCRIBE(HealthOTData) {
  FIELDS(Amount, MaxHpPercent, Interval, Effect);
}
DESCRIBE(LifestealData) {
  FIELDS(Percent, Effect);
}
DESCRIBE(UnitStat) {
  FIELDS(MaxHP, Speed, Attack, CritRate, CritDamage, BlockRate, HPRecover, LifeSteal);
}
DESCRIBE(UnitStatBonus) {
  FIELDS(HPAddPercent, HPAddValue, SpeedAddPercent, SpeedAddValue, AttackAddPercent, AttackAddValue,
         CritRateAddPercent, CritRateAddValue, CritDamageAddPercent, CritDamageAddValue, BlockRateAddPercent,
         BlockRateAddValue, TakeDamageAddPercent, TakeDamageAddValue, HealAddPercent, HealAddValue,
         HPRecoveryAddPercent, HPRecoveryAddValue, LifeStealAddPercent, LifeStealPercentAddValue, HPShield,
         ReflectDamagePercent, DctDamageElementAddPercent, DctDamageElementAddValue,
         DctTakeDamageElementAddPercent, DctTakeDamageElementAddValue);
}
DESCRIBE(UnitDefaultData) {
  FIELDS(Id, TeamId, GroupId, Stat, StatBonus, EffectScale, Height);
}

namespace {

template <class Number>
void AddElements(ElementValues<Number>& to, const ElementValues<Number>& from, Number sign) {
  for (const auto& entry : from.Entries()) to[entry.Element] += sign * entry.Value;
}

void Add(UnitStatBonus& to, const UnitStatBonus& from, int sign) {
  AddFields(to, from, sign);
  AddElements(to.DctDamageElementAddPercent, from.DctDamageElementAddPercent, static_cast<float>(sign));
  AddElements(to.DctDamageElementAddValue, from.DctDamageElementAddValue, static_cast<double>(sign));
  AddElements(to.DctTakeDamageElementAddPercent, from.DctTakeDamageElementAddPercent,
              static_cast<float>(sign));
  AddElements(to.DctTakeDamageElementAddValue, from.DctTakeDamageElementAddValue, static_cast<double>(sign));
}

}  // namespace

void UnitStatBonus::Merge(const UnitStatBonus& other) {
  Add(*this, other, 1);
}

void UnitStatBonus::RemoveMerge(const UnitStatBonus& other) {
  Add(*this, other, -1);
  HPShield = std::max(0.0, HPShield);
}

}  // namespace TD
