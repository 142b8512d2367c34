#include "TDFramework/Units/UnitStat.h"

#include <algorithm>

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

const UnitStatBonus* UnitBonusParts::Find(TextId source) const {
  auto part = std::find_if(_parts.begin(), _parts.end(), [&](const Part& p) { return p.Source == source; });
  return part == _parts.end() ? nullptr : &part->Bonus;
}

void UnitBonusParts::Set(TextId source, const UnitStatBonus& bonus) {
  auto part = std::find_if(_parts.begin(), _parts.end(), [&](const Part& p) { return p.Source == source; });
  if (part == _parts.end()) {
    _parts.push_back({source, bonus});
  } else {
    part->Bonus = bonus;
  }
  AddUp();
}

void UnitBonusParts::Remove(TextId source) {
  if (std::erase_if(_parts, [&](const Part& part) { return part.Source == source; }) > 0) AddUp();
}

void UnitBonusParts::Clear() {
  _parts.clear();
  _sum = {};
}

double UnitBonusParts::UseShield(double amount) {
  if (_sum.HPShield <= 0) return 0;
  double rest = amount;
  for (Part& part : _parts) {
    double used = std::clamp(part.Bonus.HPShield, 0.0, rest);
    part.Bonus.HPShield -= used;
    rest -= used;
  }
  AddUp();
  return amount - rest;
}

void UnitBonusParts::AddUp() {
  _sum = {};
  for (const Part& part : _parts) _sum.Merge(part.Bonus);
}

}  // namespace TD
