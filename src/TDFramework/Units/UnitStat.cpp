/*
 * Adds unit bonuses together, takes them off again, and spends the shields among them. Merge and
 * RemoveMerge go through the same Add and differ in the sign, so a field handled there is handled
 * both ways. The shield is the exception, as fights use it up: the parts keep what was given and
 * what was used apart.
 */
#include "TDFramework/Units/UnitStat.h"

#include <algorithm>

#include "TDFramework/Units/BonusParts.h"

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

namespace {

template <class Number>
void AddElements(ElementValues<Number>& to, const ElementValues<Number>& from, Number sign) {
  for (const auto& entry : from.Entries()) to[entry.Element] += sign * entry.Value;
}

void Add(UnitStatBonus& to, const UnitStatBonus& from, int sign) {
  AddFields(to, from, sign);
  // The sign is cast to the table's own number type because Number is deduced from all three
  // arguments, and an int would not match.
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
  // Part of the shield may have been used since the merge: with 20 left, taking off 50 would give
  // -30, so it stops at 0.
  HPShield = std::max(0.0, HPShield);
}

double UnitBonusParts::Shield() const {
  if (Sum().HPShield <= 0) return 0;
  double left = 0;
  // A part that gave 50 and has used 20 counts as 30. A negative part counts as 0 here and takes
  // nothing from the others.
  for (const Part& part : _parts) left += std::max(0.0, part.Given.HPShield - part.UsedShield);
  return left;
}

// Returns how much was absorbed, taking from the parts in list order. With 30 and 50 given and
// nothing used, 40 takes 30 from the first and 10 from the second. Given stays as it is.
double UnitBonusParts::UseShield(double amount) {
  double rest = amount;
  for (Part& part : _parts) {
    const double absorbed = std::min(rest, part.Given.HPShield - part.UsedShield);
    // Passes over used-up parts, and over the remaining ones once rest is 0.
    if (absorbed <= 0) continue;
    part.UsedShield += absorbed;
    rest -= absorbed;
  }
  return amount - rest;
}

}  // namespace TD
