/*
 * Runs what a hit leaves on a unit, such as ticking damage, a push or a stun, and also a unit's
 * own regeneration. An effect of a hit first gets its target through SetTarget or Start, is then
 * driven by the elapsed time, and tells through IsExpired when it is over. HealthOT has no such
 * end and heals as long as it is updated.
 */
#include "TDFramework/Damage/DealDamageRuntime.h"

#include "TDFramework/Projectiles/ProjectileFly.h"
#include "TDFramework/Renderers/UnitRenderer.h"
#include "TDFramework/Units/Unit.h"
#include "TDFramework/Weapons/Weapon.h"
#include "engine/base/Random.h"

namespace TD {

double HealthOT::GetAmount() const {
  return By->GetHPRecoveryPerTick();
}

void HealthOT::UpdateDt(float dt) {
  double amount = GetAmount();
  if (amount <= 0) return;
  _timeInterval += dt;
  if (_timeInterval < By->GetHPRecoveryInterval()) return;
  // The rest is dropped, so one call heals at most once: at an interval of 1, steps of 0.4 heal at
  // 1.2 and count from 0 again.
  _timeInterval = 0;
  By->Heal({amount, By->Stat().HPRecover.Effect});
}

Knockback::Knockback(const KnockbackData& data, Unit* source) : _source(source), _data(data) {}
// The flight isn't copied, since its callback holds the address of the Knockback that made it.
Knockback::Knockback(const Knockback& other) : _source(other._source), _data(other._data) {}
// Defined here, where ProjectileFly is a complete type, as unique_ptr needs to delete it.
Knockback::~Knockback() = default;

Knockback& Knockback::operator=(const Knockback& other) {
  _source = other._source;
  _data = other._data;
  return *this;
}

void Knockback::Start(Unit* target) {
  engine::Vector3 position = target->Owner()->Position();
  if (_data.IsStaticDirection) {
    _direction = engine::Vector3(_data.StaticDirection).Normalized();
  } else {
    Unit* source = _source;
    _direction = source ? (position - source->Owner()->Position()).Normalized() : engine::Vector3();
  }
  _isComplete = false;

  ProjectileFlyType kind =
      _data.FlyConfig.Type == ProjectileFlyType::Arc ? ProjectileFlyType::Arc : ProjectileFlyType::Straight;
  // A flight is made for one target's object, so it is used again just for the same target and
  // kind.
  if (!_fly || _fly->FlyType != kind || _target != target) {
    _target = target;
    _fly = ProjectileFly::Create(kind, target->Owner());
    _fly->OnComplete = {engine::Always, [this] { _isComplete = true; }};
  }
  FlyTargetParam way;
  way.StartPos = position.XY();
  way.Direction = _direction.XY();
  way.TargetPos = way.StartPos + way.Direction * _data.Distance;
  _fly->Start(_data.FlyConfig, way);
}

void Knockback::UpdateDt(float dt) {
  if (!_isComplete) _fly->UpdateDt(dt);
}

DOT::DOT(const DOTData& data, Weapon* weaponBy) : _weaponBy(weaponBy), _data(data) {}

void DOT::SetTarget(Unit* target) {
  _target = target;
}

void DOT::UpdateDt(float dt) {
  _time += dt;
  // Expiry is tested first, so no tick falls on the end: start 0.5, interval 1 and duration 3 tick
  // at about 0.5, 1.5 and 2.5.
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
  // The attack is read on each tick, so changes to it show at once. Attack 100 with 0.2 and a
  // value of 5 gives 125; a critical bonus of 0.5 makes it 187.5.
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

void Buff::SetTarget(Unit* target, uint32_t number) {
  _target = target;
  _number = number;
}

void Stun::SetTarget(Unit* target) {
  _target = target;
}

void Stun::UpdateDt(float dt) {
  _timer += dt;
  Unit* target = _target;
  if (_timer >= _data.Duration || !target) return;
  // Set anew on each update until the time is up; nothing in this class clears it.
  target->SetStunning(true);
  if (UnitRenderer* renderer = target->Renderer()) renderer->Stun(_data.StunAnim);
}

}  // namespace TD
