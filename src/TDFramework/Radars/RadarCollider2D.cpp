/*
 * Lets the physics engine find the units: enter and exit events of the collider on the same object
 * are passed to the base radar as units coming and going. Without a collider the radar hears of
 * nobody.
 */
#include "TDFramework/Radars/RadarCollider2D.h"

#include "TDFramework/Units/Unit.h"
#include "TDFramework/Units/UnitCollider.h"
#include "engine/physics/Collider.h"

namespace TD {

DESCRIBE(RadarCollider2D) {
  BASE(Radar);
}

void RadarCollider2D::OnWake() {
  engine::Collider* collider = GetComponent<engine::Collider>();
  if (!collider) return;
  collider->OnEnter.Add(this, &RadarCollider2D::OnTriggerEnter);
  collider->OnExit.Add(this, &RadarCollider2D::OnTriggerExit);
}

void RadarCollider2D::SetRange(float range) {
  Radar::SetRange(range);
  // Uses the range the base has stored, so the base must be called first.
  Owner()->SetLocalScale({_range, _range, 1});
}

void RadarCollider2D::OnTriggerEnter(engine::Collider* other) {
  OnUnitEnter(UnitCollider::UnitBehind(*other));
}
void RadarCollider2D::OnTriggerExit(engine::Collider* other) {
  OnUnitExit(UnitCollider::UnitBehind(*other));
}

}  // namespace TD
