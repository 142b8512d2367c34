/*
 * Turns the configured description of a hit into one that can be dealt. GetDealDamageRuntime notes
 * who deals it and asks one getter for each part; a getter returns nothing if its flag isn't set
 * in `effects`. Impact and healing are reckoned here from the source's present stats, so later
 * changes to the source don't alter them, while a DOT takes the weapon along and reckons on each
 * tick.
 */
#include "TDFramework/Damage/DealDamageData.h"

#include "TDFramework/Damage/DealDamageRuntime.h"
#include "TDFramework/Damage/Explosion.h"
#include "TDFramework/Projectiles/Projectile.h"
#include "TDFramework/Units/Unit.h"
#include "TDFramework/Weapons/Weapon.h"
#include "engine/base/Random.h"

namespace TD {

DESCRIBE(DamageData) {
  FIELDS(Element, AttackAddPercent, AttackAddValue, CritRateAddValue, CritDamageAddValue, IsCritical,
         IgnoreBlock, Effect);
}
DESCRIBE(DOTData) {
  FIELDS(Id, Stackable, StartTime, Interval, Duration, Permanent, DamageAddPercent, DamageAddValue, IsCanCrit,
         IgnoreBlock, Element, Effect);
}
DESCRIBE(BuffData) {
  FIELDS(Id, Pernament, Duration, Stackable, Effect, StatBonus);
}
DESCRIBE(KnockbackData) {
  FIELDS(Distance, IsStaticDirection, StaticDirection, FlyConfig);
}
DESCRIBE(StunData) {
  FIELDS(Id, Stackable, Duration, Effect, StunAnim);
}
DESCRIBE(HealthRecoveryData) {
  FIELDS(AttackAddPercent, AttackAddValue, Effect);
}
DESCRIBE(DealDamageData) {
  FIELDS(effects, Impact, DOT, Buff, Knockback, Stun, HealthRecovery, IgnoreReflect);
}

DealDamageRuntime DealDamageData::GetDealDamageRuntime(Unit* source, Weapon* weaponSource,
                                                       Projectile* projectileSource,
                                                       Explosion* explosionSource) const {
  DealDamageRuntime runtime;
  runtime.UnitSource = source;
  runtime.WeaponSource = weaponSource;
  runtime.ProjectileSource = projectileSource;
  runtime.ExplosionSource = explosionSource;
  // The critical roll falls here, once per call: copies of the result share it, a second call
  // rolls anew.
  runtime.ImpactDamage = GetImpact(source, weaponSource);
  runtime.DOT = GetDOT(weaponSource);
  runtime.Buff = GetBuff();
  runtime.Knockback = GetKnockback(source);
  runtime.Stun = GetStun();
  runtime.HealthRecovery = GetHealthRecovery(source);
  return runtime;
}

std::optional<TD::DOT> DealDamageData::GetDOT(Weapon* weaponBy) const {
  if (!Has(DealDamageDataFlags::DOT)) return {};
  // TD:: is needed, since the member DOT hides the class of the same name here.
  return TD::DOT(DOT, weaponBy);
}

std::optional<TD::Buff> DealDamageData::GetBuff() const {
  if (!Has(DealDamageDataFlags::Buff)) return {};
  return TD::Buff(Buff);
}

std::optional<TD::Knockback> DealDamageData::GetKnockback(Unit* source) const {
  if (!Has(DealDamageDataFlags::Knockback)) return {};
  return TD::Knockback(Knockback, source);
}

std::optional<TD::Stun> DealDamageData::GetStun() const {
  if (!Has(DealDamageDataFlags::Stun)) return {};
  return TD::Stun(Stun);
}

std::optional<TD::HealthRecovery> DealDamageData::GetHealthRecovery(const Unit* source) const {
  if (!Has(DealDamageDataFlags::HealthRecovery) || !source) return {};
  // Percentages are fractions: attack 100 with 0.5 and an added value of 10 heals 160.
  const double amount =
      source->GetAttack() * (1 + HealthRecovery.AttackAddPercent) + HealthRecovery.AttackAddValue;
  return TD::HealthRecovery{amount, HealthRecovery.Effect};
}

std::optional<ImpactDamage> DealDamageData::GetImpact(const Unit* source, const Weapon* weaponSource) const {
  if (!Has(DealDamageDataFlags::Impact) || !source) return {};
  ImpactDamage impact;
  impact.Element = Impact.Element;
  impact.Effect = Impact.Effect;
  impact.IgnoreBlock = Impact.IgnoreBlock;
  impact.IgnoreReflect = IgnoreReflect;

  float weaponFactor = weaponSource ? 1 + weaponSource->GetAttackAddPercent() : 1;
  // The added value isn't raised by the percentages: attack 100, weapon 0.2, impact 0.5 and value
  // 10 give 10 + 100 * 1.2 * 1.5 = 190.
  double amount = Impact.AttackAddValue + source->GetAttack() * weaponFactor * (1 + Impact.AttackAddPercent);
  if (Impact.IsCritical) {
    float rate = source->GetCritRate() + Impact.CritRateAddValue;
    // No random number is drawn at a rate of 0 or less. The bonuses add up before they multiply:
    // 0.5 and 0.3 make 190 * 1.8 = 342, added value included.
    if (rate > 0 && engine::Random::Value() < rate) {
      impact.IsCritical = true;
      amount *= source->GetCritDamage() + 1 + Impact.CritDamageAddValue;
    }
  }
  impact.Amount = amount;

  // Both rates add up and apply after the critical bonus: 0.05 and 0.1 of 342 give 51.3. The
  // source's own effect goes first; the weapon's is used if the source itself steals nothing.
  float own = source->GetLifeStealPercent();
  float lifeSteal = own + (weaponSource ? weaponSource->GetLifeStealPercent() : 0);
  if (lifeSteal > 0) {
    impact.LifestealAmount = amount * lifeSteal;
    impact.LifestealEffect =
        own > 0 || !weaponSource ? source->GetLifeStealEffect() : weaponSource->GetLifeStealEffect();
  }
  return impact;
}

// Scales the impact and its lifesteal in a copy; ticks, buffs and healing keep their strength, and
// this hit stays as it is.
DealDamageRuntime DealDamageRuntime::CloneWithImpactMultiplier(float multiplier) const {
  DealDamageRuntime clone = *this;
  if (clone.ImpactDamage) clone.ImpactDamage->Multiply(multiplier);
  return clone;
}

}  // namespace TD
