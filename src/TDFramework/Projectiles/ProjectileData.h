#pragma once

#include "TDFramework/Damage/ExplosionData.h"
#include "TDFramework/Projectiles/FlyConfigure.h"

namespace TD {

enum class FindTargetStrategy { Nearest, Random, Furthest };
DESCRIBED_ENUM(FindTargetStrategy)

// How a shot jumps on from the unit that it has hit.
struct ProjectileBounceData {
  bool Enable = false;
  int MaxBounceCount = 0;
  float SearchRange = 1;
  float DamageMultiplierPerBounce = 1;
  TD::FindTargetStrategy FindTargetStrategy = TD::FindTargetStrategy::Nearest;
  FlyConfigure BounceFlyConfigure{.StopAtTarget = true};
  DESCRIBED(ProjectileBounceData)
};

// What a weapon's shots do. The weapon shares its record with every projectile in the air.
struct ProjectileData {
  TD::FlyConfigure FlyConfigure;
  ProjectileBounceData Bounce;
  bool ExploseWhenFlyComplete = true;  // else it goes on until its life time ends
  float Size = 1;
  float LifeTime = 10;
  int Penetration = 1;  // most collision hits; 0: no limit
  bool DealCollisionDamage = false;
  DealDamageData CollisionDamage;
  float StayInterval = 0;  // 0: no stay damage
  DealDamageData StayDamage;
  bool CreateExplosion = false;
  TextId ExplosionId;
  ExplosionData Explosion;
  TextId AimEffectId;  // shown where it will land
  DESCRIBED(ProjectileData)
};

}  // namespace TD
