/*
 * Runs what a hit leaves on a unit: damage in ticks, a bonus and a stun. A DOT counts its whole
 * life and the time since its last tick apart, and takes the attacker's stats anew at each tick. A
 * stun sets its target's state again on every update while it lasts, and doesn't clear it.
 */
#include "TDFramework/Damage/LastingEffects.h"

#include "TDFramework/Renderers/UnitRenderer.h"
#include "TDFramework/Units/Unit.h"
#include "TDFramework/Weapons/Weapon.h"
#include "engine/base/Random.h"

namespace TD {

DOT::DOT(const DOTData& data, Weapon* weaponBy) : _weaponBy(weaponBy), _data(data) {}

void DOT::SetTarget(Unit* target) {
  _target = target;
}

void DOT::UpdateDt(float dt) {
  _time += dt;
  // Expiry comes first, so a tick due exactly at Duration is not dealt. With StartTime 0.5,
  // Interval 1 and Duration 2.5, ticks fall at about 0.5 and 1.5.
  if (IsExpired()) return;
  if (_isStarted) {
    _timeInterval += dt;
    if (_timeInterval < _data.Interval) return;
  } else {
    if (_time < _data.StartTime) return;
    _isStarted = true;
  }
  _timeInterval = 0;
  DealDamage();
}

void DOT::DealDamage() const {
  Weapon* weapon = _weaponBy;
  Unit* attacker = weapon ? weapon->Unit() : nullptr;
  Unit* target = _target;
  if (!attacker || !target) return;

  ImpactDamage impact;
  impact.Element = _data.Element;
  impact.Effect = _data.Effect;
  impact.IgnoreBlock = _data.IgnoreBlock;
  // An attack of 100 with 5 added and a percent of 0.2 gives 125; a critical hit with 0.5 crit
  // damage makes it 187.5.
  impact.Amount = _data.DamageAddValue + attacker->GetAttack(_data.Element) * (1 + _data.DamageAddPercent);
  if (_data.IsCanCrit) {
    float rate = attacker->GetCritRate();
    if (rate > 0 && engine::Random::Value() < rate) {
      impact.IsCritical = true;
      impact.Amount *= 1 + attacker->GetCritDamage();
    }
  }
  target->TakeImpactDamage(impact, attacker, weapon, nullptr, nullptr);
}

void Buff::SetTarget(Unit* target) {
  _target = target;
}

void Stun::SetTarget(Unit* target) {
  _target = target;
}

void Stun::UpdateDt(float dt) {
  _timer += dt;
  Unit* target = _target;
  if (_timer >= _data.Duration || !target) return;
  target->SetStunning(true);
  if (UnitRenderer* renderer = target->Renderer()) renderer->Stun(_data.StunAnim);
}

}  // namespace TD
