/*
 * Leads from a collision shape to its unit, which is how radars learn whom they have met, and
 * turns off contacts between pairs of layers.
 */
#include "TDFramework/Radars/UnitCollider.h"

#include "TDFramework/Units/Unit.h"
#include "engine/physics/Physics.h"

namespace TD {

DESCRIBE(UnitCollider) {
  FIELDS(_unit);
}
DESCRIBE(ContactLayers) {
  FIELDS(_apart);
}

void UnitCollider::OnWake() {
  // A unit that is already set stays.
  if (!_unit) _unit = GetComponentInParent<TD::Unit>();
}

void UnitCollider::Init(TD::Unit* unit) {
  _unit = unit;
}

TD::Unit* UnitCollider::UnitBehind(const engine::Component& shape) {
  UnitCollider* collider = shape.GetComponent<UnitCollider>();
  return collider ? collider->Unit() : nullptr;
}

void ContactLayers::OnWake() {
  for (const std::vector<int>& pair : _apart) {
    // Entries that don't hold exactly two layers are skipped.
    if (pair.size() == 2) engine::Physics::SetLayersCollide(pair[0], pair[1], false);
  }
}

}  // namespace TD
