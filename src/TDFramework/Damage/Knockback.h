#pragma once

#include <memory>

#include "TDFramework/Damage/DealDamageData.h"

namespace TD {

class ProjectileFly;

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
  engine::Ref<Unit> _target, _source;
  KnockbackData _data;
  engine::Vector3 _direction;
  std::unique_ptr<ProjectileFly> _fly;  // kept for the next push
  bool _isComplete = false;
};

}  // namespace TD
