#pragma once

#include <memory>
#include <optional>

#include "TDFramework/Core/TDObject.h"
#include "TDFramework/Damage/DealDamageData.h"

// A hit on its way, and what it leaves on a unit for a while.

namespace TD {

class ProjectileFly;
class Unit;

// A unit's regeneration: heals it by its own stats, tick by tick.
class HealthOT {
public:
  explicit HealthOT(Unit* by) : By(by) {}

  Unit* const By;
  double GetAmount() const;  // of a tick
  void UpdateDt(float dt);

private:
  float _timeInterval = 0;
};

// Pushes a unit away along a short flight. A copy has the same data and source, and has not started.
class Knockback {
public:
  Knockback(const KnockbackData& data, Unit* source);
  Knockback(const Knockback& other);
  Knockback& operator=(const Knockback& other);
  ~Knockback();

  Unit* Target() const { return _target; }
  const KnockbackData& Data() const { return _data; }
  ProjectileFly* Fly() const { return _fly.get(); }

  void Start(Unit* target);
  void UpdateDt(float dt);
  bool IsExpired() const { return _isComplete; }

private:
  engine::Ref<Unit> _target;
  LifeRef<Unit> _source;
  KnockbackData _data;
  engine::Vector3 _direction;
  std::unique_ptr<ProjectileFly> _fly;  // kept for the next push
  bool _isComplete = false;
};

// What a hit leaves on a unit for a while. Each runs on its own clock in a list of the unit.

// Damage that ticks.
class DOT {
public:
  DOT(const DOTData& data, Weapon* weaponBy);

  Weapon* WeaponBy() const { return _weaponBy; }
  Unit* Target() const { return _target; }
  void SetTarget(Unit* target);
  const DOTData& Data() const { return _data; }

  // A tick may change the list that holds this object, so it must come last in this function.
  void UpdateDt(float dt);
  bool IsExpired() const { return !_data.Permanent && _time >= _data.Duration; }

private:
  void DealDamage() const;

  engine::Ref<Weapon> _weaponBy;
  engine::Ref<Unit> _target;
  DOTData _data;
  float _time = 0;
  float _timeInterval = 0;  // since the last tick
  bool _isStarted = false;
};

// A bonus to its stats.
class Buff {
public:
  explicit Buff(BuffData data) : _data(std::move(data)) {}

  Unit* Target() const { return _target; }
  uint32_t Number() const { return _number; }  // among all buffs that this unit has had
  void SetTarget(Unit* target, uint32_t number);
  const BuffData& Data() const { return _data; }

  void Update(float dt) { _time += dt; }
  bool IsExpired() const { return !_data.Pernament && _data.Duration > 0 && _time >= _data.Duration; }

private:
  engine::Ref<Unit> _target;
  uint32_t _number = 0;
  BuffData _data;
  float _time = 0;
};

// Stops the unit's weapons.
class Stun {
public:
  explicit Stun(const StunData& data) : _data(data) {}

  Unit* Target() const { return _target; }
  void SetTarget(Unit* target);
  const StunData& Data() const { return _data; }

  void UpdateDt(float dt);
  bool IsExpired() const { return _timer >= _data.Duration; }

private:
  engine::Ref<Unit> _target;
  StunData _data;
  float _timer = 0;
};

struct ImpactDamage {
  double Amount = 0;
  TextId Element;
  bool IsCritical = false;
  bool IsCounter = false;  // shown in the counter colour
  TDEffect Effect;
  double LifestealAmount = 0;
  TDEffect LifestealEffect;
  bool IgnoreBlock = false;
  bool IgnoreReflect = false;
  bool IsBlocked = false;  // known once it has struck

  void Multiply(double factor) {
    Amount *= factor;
    LifestealAmount *= factor;
  }
};

struct HealthRecovery {
  double Amount = 0;
  TDEffect Effect;
};

// One hit on its way: who deals it, and a fresh instance of each effect that it has. A copy is a hit of its
// own, so that every target gets its own effects; copying allocates nothing.
struct DealDamageRuntime {
  LifeRef<Unit> UnitSource;
  engine::Ref<Weapon> WeaponSource;
  engine::Ref<Projectile> ProjectileSource;
  engine::Ref<Explosion> ExplosionSource;
  std::optional<TD::ImpactDamage> ImpactDamage;
  std::optional<TD::DOT> DOT;
  std::optional<TD::Buff> Buff;
  std::optional<TD::Knockback> Knockback;
  std::optional<TD::Stun> Stun;
  std::optional<TD::HealthRecovery> HealthRecovery;

  DealDamageRuntime Clone() const { return *this; }
  DealDamageRuntime CloneWithImpactMultiplier(float multiplier) const;
};

}  // namespace TD
