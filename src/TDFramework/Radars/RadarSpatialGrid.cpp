/*
 * Lets the collision grid find the units: when another circle begins or ceases to touch this
 * radar's circle, the unit behind it is passed to the base radar. Without a circle nothing is
 * subscribed.
 */
#include "TDFramework/Radars/RadarSpatialGrid.h"

#include "TDFramework/Units/Unit.h"
#include "TDFramework/Units/UnitCollider.h"

namespace TD {

DESCRIBE(RadarSpatialGrid) {
  BASE(Radar);
  FIELDS(_spObject);
}

void RadarSpatialGrid::OnWake() {
  if (!_spObject) return;
  _spObject->OnColliderEnter.Add(this, &RadarSpatialGrid::OnCircleEnter);
  _spObject->OnColliderExit.Add(this, &RadarSpatialGrid::OnCircleExit);
}

void RadarSpatialGrid::SetRange(float range) {
  Radar::SetRange(range);
  // The circle takes the stored range, so the base has to come first.
  if (_spObject) _spObject->SetRadius(_range);
}

// Used again, it meets everything anew, also what it touched last time.
void RadarSpatialGrid::OnDisable() {
  Radar::OnDisable();
  if (_spObject) _spObject->ForgetCollisions();
}

// A circle without a unit yields null, which goes on to the base as it is.
void RadarSpatialGrid::OnCircleEnter(QDCircle2DObject* other) {
  OnUnitEnter(UnitCollider::UnitBehind(*other));
}
void RadarSpatialGrid::OnCircleExit(QDCircle2DObject* other) {
  OnUnitExit(UnitCollider::UnitBehind(*other));
}

}  // namespace TD
