/*
 * Lists the flight kinds and every setting of a flight by name for the engine's describe macros,
 * in the header's order.
 */
#include "TDFramework/Projectiles/FlyConfigure.h"

namespace TD {

DESCRIBE_ENUM(ProjectileFlyType, Straight, Arc, Homing, HitScan, ArcFollowTarget, Idle, Boomerang,
              ArcThenStraight)

DESCRIBE(FlyConfigure) {
  FIELDS(Type, StopAtTarget, Speed, LockDirection, DisableSpawner, ArcHeightY, ArcSlowDuration,
         ArcSlowPercentSpeed, SpinSpeed, ArcContinueDirect, BoomerangExtraDistance, BoomerangWaitAtPeak);
}

}  // namespace TD
