#pragma once

#include <optional>

#include "TDFramework/Damage/Knockback.h"
#include "TDFramework/Damage/LastingEffects.h"

namespace TD {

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
  engine::Ref<Unit> UnitSource;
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
