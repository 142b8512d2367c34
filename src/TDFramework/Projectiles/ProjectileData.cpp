/*
 * Lists the strategies and the fields of the bounce and projectile records for the engine's
 * descriptions; the names must match the members declared in the header.
 */
#include "TDFramework/Projectiles/ProjectileData.h"

namespace TD {

DESCRIBE_ENUM(FindTargetStrategy, Nearest, Random, Furthest)

DESCRIBE(ProjectileBounceData) {
  FIELDS(Enable, MaxBounceCount, SearchRange, DamageMultiplierPerBounce, FindTargetStrategy,
         BounceFlyConfigure);
}
DESCRIBE(ProjectileData) {
  FIELDS(FlyConfigure, Bounce, ExploseWhenFlyComplete, Size, LifeTime, Penetration, DealCollisionDamage,
         CollisionDamage, StayInterval, StayDamage, CreateExplosion, ExplosionId, Explosion, AimEffectId);
}

}  // namespace TD
