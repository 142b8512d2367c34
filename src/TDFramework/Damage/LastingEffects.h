#pragma once

#include "TDFramework/Damage/DealDamageData.h"

namespace TD {

// What a hit leaves on a unit for a while. Each runs on its own clock in a list of the unit.

// Damage that ticks.
class DOT {
public:
  DOT(const DOTData& data, Weapon* weaponBy);

  Weapon* WeaponBy() const { return _weaponBy; }
  Unit* Target() const { return _target; }
  void SetTarget(Unit* target);
  const DOTData& Data() const { return _data; }

  // A tick may change the list that holds this one: it is the last thing that happens here.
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
  void SetTarget(Unit* target);
  const BuffData& Data() const { return _data; }

  void Update(float dt) { _time += dt; }
  bool IsExpired() const { return !_data.Pernament && _data.Duration > 0 && _time >= _data.Duration; }

private:
  engine::Ref<Unit> _target;
  BuffData _data;
  float _time = 0;
};

// Its weapons stop.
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

}  // namespace TD
