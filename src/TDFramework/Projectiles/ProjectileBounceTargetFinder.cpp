/*
 * Picks the unit that a bouncing shot flies to next. It makes a single pass over the radar's
 * candidate lists, drops the units that are out of reach, untargetable or excluded, and keeps one
 * favourite that each later unit may replace according to the strategy. Nothing is kept between
 * calls, so the caller has to pass the excluded units each time.
 */
#include "TDFramework/Projectiles/ProjectileBounceTargetFinder.h"

#include <algorithm>

#include "TDFramework/Core/TDObjectManager.h"
#include "TDFramework/Radars/Radar.h"
#include "TDFramework/Units/Unit.h"
#include "engine/base/Random.h"

namespace TD {

Unit* ProjectileBounceTargetFinder::FindNextTarget(const Radar* radar, engine::Vector2 origin, float range,
                                                   const std::vector<Unit*>& excludedTargets,
                                                   FindTargetStrategy strategy) {
  // A negative range has to stop here, since it is squared below: -3 would reach as far as 3.
  if (range <= 0 || !radar) return nullptr;
  Unit* next = nullptr;
  float best = 0;
  int count = 0;
  UnitSearch search;
  for (const UnitList* units : radar->CandidateLists()) {
    for (Unit* unit : *units) {
      float distance = (unit->GetPosition() - origin).LengthSquared();
      // A unit can stand in several lists, such as its team's and its group's; counting it twice
      // would favour it in a random pick.
      if (!search.IsNew(*unit) || distance > range * range || !unit->IsTargetable()) continue;
      if (std::find(excludedTargets.begin(), excludedTargets.end(), unit) != excludedTargets.end()) continue;
      ++count;
      // The count includes this unit, so the chance to replace the favourite shrinks as more units
      // qualify.
      bool better = strategy == FindTargetStrategy::Random     ? engine::Random::Range(0, count) == 0
                    : strategy == FindTargetStrategy::Furthest ? distance > best
                                                               : distance < best;
      // The first unit that qualifies is taken whatever the strategy says; with best still 0, no
      // distance could be nearer. On a tie the earlier unit stays.
      if (next && !better) continue;
      next = unit;
      best = distance;
    }
  }
  return next;
}

}  // namespace TD
