// How hits change a unit.

#include <algorithm>

#include "TDFramework/Core/TDObject.h"
#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Damage/DamageNumber.h"
#include "TDFramework/Renderers/HitEffects.h"
#include "TDFramework/Renderers/UnitRenderer.h"
#include "TDFramework/Scene/CombatSounds.h"
#include "TDFramework/Units/HealthBar.h"
#include "TDFramework/Units/Unit.h"
#include "TDFramework/Weapons/Weapon.h"
#include "engine/base/Random.h"

namespace TD {

// The impact comes first, and the rest of the hit follows only if the unit has lived through it
// and hasn't blocked it.
void Unit::TakeDamage(const DealDamageRuntime& dealDamageRuntime) {
  if (!Owner()->IsActive()) return;  // a late hit: it lies in its pool

  // Its own copy: listeners may send the shot that holds the record back to its pool.
  DealDamageRuntime hit = dealDamageRuntime;
  const Life life(*this);
  if (hit.ImpactDamage) {
    // Works on the impact inside the local copy, so IsBlocked can be read back below.
    TakeImpactDamage(*hit.ImpactDamage, hit.UnitSource, hit.WeaponSource, hit.ProjectileSource,
                     hit.ExplosionSource);
    if (hit.ImpactDamage->IsBlocked) return;
  }
  if (life.IsOver() || !IsAlive()) return;

  if (hit.DOT) AddDOT(*hit.DOT);
  // The record is a local copy, so its buff can be moved out without harm to the caller's.
  if (hit.Buff) AddBuff(std::move(*hit.Buff));
  if (hit.Knockback) AddKnockback(*hit.Knockback);
  if (hit.Stun) AddStun(*hit.Stun);
  if (hit.HealthRecovery) Heal(*hit.HealthRecovery);
}

// The order matters: block, listeners, bonuses, reflection, shields, then health. Listeners and
// reflection can end this life, so it is checked again after them before anything more is changed.
void Unit::TakeImpactDamage(ImpactDamage& impact, Unit* source, Weapon* weapon, Projectile* projectile,
                            Explosion* explosion) {
  if (!Owner()->IsActive() || !IsAlive() || Invisible || Invulnerable) return;
  if (IsImpactDamageBlocked(impact)) {
    impact.IsBlocked = true;
    OnDamageNegated(DamageNegateReason::Blocked);
    return;
  }

  // A listener may kill or delete this unit. Then the pool may have given this object to another one.
  const Life life(*this);
  // The amount is worked out only after these two, so what a listener changes in the impact or in
  // the unit's bonuses still counts.
  if (weapon) weapon->OnPreDealDamage(this, impact);
  OnPreTakeDamage(impact, source, weapon, projectile, explosion);
  if (life.IsOver() || !IsAlive()) return;

  double amount = GetTakeDamage(impact.Amount, impact.Element);
  double shieldBefore = GetHPShield();
  // Reflects what the hit has before the shields take their share, so a fully shielded unit still
  // strikes back.
  if (!impact.IgnoreReflect) ReflectDamage(source, amount);
  if (life.IsOver() || !IsAlive()) return;  // the attacker's death may have struck back
  UseHPShield(amount);
  if (amount <= 0) {
    // Tells a hit that the shields used up from one that the bonuses had already brought down to
    // nothing.
    if (shieldBefore > GetHPShield()) OnDamageNegated(DamageNegateReason::ShieldAbsorbed);
    return;
  }

  double max = GetMaxHP();
  // The last hit is cut to the health that is left: with a maximum of 100 and 80 received, a hit
  // of 50 counts, and is shown, as 20. Reaching the maximum exactly kills too.
  if (_damageReceive + amount >= max) {
    amount = max - _damageReceive;
    _damageReceive = max;
    if (weapon) weapon->OnDealDamage(this, impact);
    // The listener just called may have ended this life already; dying again would then hit
    // whichever unit has the object now.
    if (!life.IsOver()) Die(source, weapon, projectile, explosion);
    if (weapon) weapon->OnKill(this);
  } else {
    _damageReceive += amount;
    AddEffect(impact.Effect);
    if (weapon) weapon->OnDealDamage(this, impact);
  }
  if (life.IsOver()) return;

  if (_healthBar) _healthBar->Set(std::max(0.0, max - _damageReceive), max);
  DamageNumber::Show(*this, amount, impact.IsCritical, impact.IsCounter);
  if (impact.LifestealAmount > 0 && weapon && weapon->Unit()) {
    weapon->Unit()->Heal({impact.LifestealAmount, impact.LifestealEffect});
  }
  OnTakeDamage(impact, source, weapon, projectile, explosion);
  if (life.IsOver()) return;
  if (_sound) _sound->PlayTakeDamage();
  // The hit effect is for survivors, but the unit's own weapons below are told of a deadly hit
  // too.
  if (_effectOnHit && IsAlive()) _effectOnHit->PlayEffect(weapon, projectile, explosion);
  for (const engine::Ref<Weapon>& own : _lstWeapon) {
    if (own) own->OnUnitTakeDamage(weapon, projectile, explosion);
  }
}

// IgnoreBlock and a rate of 0 or less are settled without drawing a random number.
bool Unit::IsImpactDamageBlocked(const ImpactDamage& impactDamage) const {
  if (impactDamage.IgnoreBlock) return false;
  float rate = GetBlockRate();
  return rate > 0 && engine::Random::Value() < rate;
}

float Unit::GetTakeDamageAddPercentByElement(TextId element) const {
  return element.IsEmpty() ? 0 : Bonus(&UnitStatBonus::DctTakeDamageElementAddPercent, element);
}
double Unit::GetTakeDamageAddValueByElement(TextId element) const {
  return element.IsEmpty() ? 0 : Bonus(&UnitStatBonus::DctTakeDamageElementAddValue, element);
}
// Percentages are added to each other before they multiply, and fixed values come last. With 100
// damage, 0.1 in general, 0.2 for the element and a fixed -20, it is 1.3 * 100 - 20 = 110. Large
// negative values can bring it below 0, which the callers check for.
double Unit::GetTakeDamage(double damage, TextId element) const {
  return (1 + Bonus(&UnitStatBonus::TakeDamageAddPercent) + GetTakeDamageAddPercentByElement(element)) *
             damage +
         (Bonus(&UnitStatBonus::TakeDamageAddValue) + GetTakeDamageAddValueByElement(element));
}

// Leaves in amount what gets through. The unit's own shield goes first, then those of the bonuses:
// with 30 of its own and 50 from bonuses, a hit of 100 leaves 20.
void Unit::UseHPShield(double& amount) {
  if (amount <= 0) return;  // armour may take off more than the hit has
  const double absorbed = std::min(OwnShield(), amount);
  // The own shield is tracked by what has been used of it, while the bonus parts keep count of
  // theirs themselves.
  _usedShield += absorbed;
  amount -= absorbed;
  amount -= _bonusParts.UseShield(amount);
}

void Unit::ReflectDamage(Unit* target, double amount) {
  if (amount <= 0 || !target || Bonus(&UnitStatBonus::ReflectDamagePercent) <= 0) return;
  ImpactDamage impact;
  impact.Amount = Bonus(&UnitStatBonus::ReflectDamagePercent) * amount;
  // Without this, two units that both reflect would send the damage back and forth between them.
  impact.IgnoreReflect = true;
  // Passes no weapon, so no weapon listeners and no lifesteal follow. The target's own block,
  // bonuses and shields still apply.
  target->TakeImpactDamage(impact, this, nullptr, nullptr, nullptr);
}

double Unit::GetHeal(double heal) const {
  return heal * ((1 + Bonus(&UnitStatBonus::HealAddPercent)) + Bonus(&UnitStatBonus::HealAddValue));
}

void Unit::Heal(const HealthRecovery& healthRecovery) {
  if (!IsAlive() || _damageReceive <= 0) return;
  double heal = GetHeal(healthRecovery.Amount);
  if (heal <= 0) return;
  // Never heals more than was lost: with 30 received, a heal of 50 takes off 30, and OnHealed gets
  // 30 as well.
  heal = std::min(heal, _damageReceive);
  _damageReceive -= heal;
  double max = GetMaxHP();
  if (_healthBar) _healthBar->Set(std::max(0.0, max - _damageReceive), max);
  AddEffect(healthRecovery.Effect);
  OnHealed(heal);
}

// What hits leave behind -----------------------------------------------------------------------------------

namespace {

// Stackable limits how many entries with the same Id the list may hold: with 3, a fourth is
// refused. At 0 or less there is no limit.
template <class Effect>
bool MayStack(const std::vector<Effect>& effects, const Effect& one) {
  if (one.Data().Stackable <= 0) return true;
  auto same = [&](const Effect& other) { return other.Data().Id == one.Data().Id; };
  return std::count_if(effects.begin(), effects.end(), same) < one.Data().Stackable;
}

// `one` is an entry of the list.
template <class Effect>
void Take(std::vector<Effect>& effects, const Effect& one) {
  // Found by its place in memory, because several stacked entries may share an Id. After the
  // erase, `one` no longer refers to the entry that was removed.
  size_t index = static_cast<size_t>(&one - effects.data());
  if (index < effects.size()) effects.erase(effects.begin() + static_cast<std::ptrdiff_t>(index));
}

}  // namespace

// Each buff gets a number of its own, so stacked buffs with the same Id have separate bonus parts
// and can run out one by one. Returns false if the stack is full.
bool Unit::AddBuff(Buff buff) {
  if (!MayStack(_lstBuffs, buff)) return false;
  buff.SetTarget(this, ++_lastBuff);
  // Copied, and the part added, before the move below empties buff. The effect starts once the
  // buff is in the list.
  TDEffect effect = buff.Data().Effect;
  AddPartOf(buff);
  _lstBuffs.push_back(std::move(buff));
  AddEffect(effect);
  return true;
}

void Unit::AddPartOf(const Buff& buff) {
  _bonusParts.Set(buff.Data().Id, buff.Data().StatBonus, buff.Number());
}

void Unit::UpdateBuffs(float dt) {
  // Runs from the back, so removing an entry shifts only those that have had their turn.
  for (size_t i = _lstBuffs.size(); i-- > 0;) {
    _lstBuffs[i].Update(dt);
    if (_lstBuffs[i].IsExpired()) RemoveBuff(_lstBuffs[i]);
  }
}

void Unit::RemoveBuff(const Buff& buff) {
  // The part must go first: buff is usually a reference into the list and no longer valid for this
  // after Take.
  _bonusParts.Remove(buff.Data().Id, buff.Number());
  Take(_lstBuffs, buff);
}

void Unit::AddDOT(DOT dot) {
  if (!MayStack(_lstDOTs, dot)) return;
  dot.SetTarget(this);
  _lstDOTs.push_back(dot);
}

void Unit::UpdateDOTs(float dt) {
  for (size_t i = _lstDOTs.size(); i-- > 0;) {
    _lstDOTs[i].UpdateDt(dt);
    // Its tick may have changed the list.
    if (i < _lstDOTs.size() && _lstDOTs[i].IsExpired()) RemoveDOT(_lstDOTs[i]);
    // Goes on from the new end if the list has shrunk: if the tick at 4 leaves two entries, the
    // next one is 1. An emptied list ends the loop.
    i = std::min(i, _lstDOTs.size());
  }
}

void Unit::RemoveDOT(const DOT& dot) {
  Take(_lstDOTs, dot);
}

void Unit::AddStun(Stun stun) {
  if (!MayStack(_lstStuns, stun)) return;
  stun.SetTarget(this);
  _lstStuns.push_back(stun);
  AddEffect(stun.Data().Effect);
}

void Unit::UpdateStuns(float dt) {
  // Without this, the last line would call StopStun on every update of a unit that isn't stunned.
  if (_lstStuns.empty()) return;
  for (size_t i = _lstStuns.size(); i-- > 0;) {
    _lstStuns[i].UpdateDt(dt);
    if (_lstStuns[i].IsExpired()) RemoveStun(_lstStuns[i]);
  }
  if (_lstStuns.empty() && _renderer) _renderer->StopStun();
}

void Unit::RemoveStun(const Stun& stun) {
  Take(_lstStuns, stun);
}

// One knockback at a time: while one runs, others are dropped, not queued. The object stays in
// _knockback afterwards, so _isKnockedBack, not the optional, tells whether one is running.
void Unit::AddKnockback(const TD::Knockback& knockback) {
  if (IsKnockbackImmune || _isKnockedBack) return;
  if (_knockback) {
    *_knockback = knockback;
  } else {
    _knockback.emplace(knockback);
  }
  _knockback->Start(this);
  _isKnockedBack = true;
  OnBeginKnockback(*_knockback);
}

void Unit::UpdateKnockbacks(float dt) {
  if (!_isKnockedBack) return;
  _knockback->UpdateDt(dt);
  if (!_knockback->IsExpired()) return;
  // Cleared before the call, so a listener can start the next knockback from it.
  _isKnockedBack = false;
  OnEndKnockback();
}

}  // namespace TD
