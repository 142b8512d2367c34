#pragma once

#include <vector>

#include "TDFramework/Projectiles/ProjectileData.h"

namespace TD {

class Radar;
class Unit;

struct ProjectileBounceTargetFinder {
  // The next unit for a shot that bounces from `origin`: one that the radar targets, within range, and not
  // excluded. None if there is none.
  static Unit* FindNextTarget(const Radar* radar, engine::Vector2 origin, float range,
                              const std::vector<Unit*>& excludedTargets, FindTargetStrategy strategy);
};

}  // namespace TD
