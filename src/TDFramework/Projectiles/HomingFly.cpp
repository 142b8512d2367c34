#include "TDFramework/Projectiles/HomingFly.h"

#include "TDFramework/Units/Unit.h"

namespace TD {

void HomingFly::UpdateDt(float dt) {
  Unit* target = Target();
  if (!target || !target->IsAlive()) return Complete();
  engine::Vector3 position = _transform->Position();
  engine::Vector2 goal = target->GetPosition(), way = goal - position.XY();
  TurnTo(way.Normalized());
  float step = _flyConfigure.Speed * dt;
  // A long step would carry it past the target, again and again.
  engine::Vector2 next = step * step >= way.LengthSquared() ? goal : position.XY() + way.Normalized() * step;
  MoveTo({next, position.z});
  if (engine::Vector2::Distance(next, goal) < 0.1f) Complete();
}

}  // namespace TD
