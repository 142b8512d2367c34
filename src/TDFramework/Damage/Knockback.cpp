/*
 * Pushes a unit by running a ProjectileFly on the unit's own object. Start works out the way and
 * readies the flight, and UpdateDt moves it on until its callback marks the push as expired. Start
 * has to come before UpdateDt, since it creates the flight.
 */
#include "TDFramework/Damage/Knockback.h"

#include "TDFramework/Projectiles/ProjectileFly.h"
#include "TDFramework/Units/Unit.h"

namespace TD {

Knockback::Knockback(const KnockbackData& data, Unit* source) : _source(source), _data(data) {}
// The flight isn't shared: its callback holds the address of the knockback that made it.
Knockback::Knockback(const Knockback& other) : _source(other._source), _data(other._data) {}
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
  // Cleared before the flight starts, because an arc without length completes inside its Start.
  _isComplete = false;

  ProjectileFlyType kind =
      _data.FlyConfig.Type == ProjectileFlyType::Arc ? ProjectileFlyType::Arc : ProjectileFlyType::Straight;
  // A flight is bound to one object and one kind, so it is reused only when both still match.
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

}  // namespace TD
