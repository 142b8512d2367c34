/*
 * Places a lightning shot once, at setup: the object and its start marker at the start point, its
 * end marker at the target point.
 */
#include "TDFramework/Projectiles/ProjectileLightning.h"

namespace TD {

DESCRIBE(ProjectileLightning) {
  BASE(Projectile);
  FIELDS(_startObject, _endObject);
}

void ProjectileLightning::Setup(std::shared_ptr<ProjectileData> data, const FlyTargetParam& param,
                                Unit* source, Weapon* weaponSource) {
  Projectile::Setup(std::move(data), param, source, weaponSource);
  // Moved before the two ends, so that an end attached below this object isn't dragged off its
  // point afterwards.
  Owner()->SetPosition(param.StartPos);
  if (_startObject) _startObject->SetPosition(param.StartPos);
  if (_endObject) _endObject->SetPosition(param.TargetPos);
}

}  // namespace TD
