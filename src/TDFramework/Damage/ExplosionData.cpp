/*
 * Lists the fields of an area hit for its DESCRIBED declaration.
 */
#include "TDFramework/Damage/ExplosionData.h"

namespace TD {

DESCRIBE(ExplosionData) {
  FIELDS(LifeTime, Range, StartDealDamageMoment, DealCollisionDamage, Penetration, CollisionDamage,
         StayInterval, StayDamage);
}

}  // namespace TD
