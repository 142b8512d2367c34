/*
 * Leads from a collision shape to the unit behind it: the unit comes from Init or the described
 * field, or else OnWake looks for it among the parents.
 */
#include "TDFramework/Units/UnitCollider.h"

#include "TDFramework/Units/Unit.h"

namespace TD {

DESCRIBE(UnitCollider) {
  FIELDS(_unit);
}

void UnitCollider::OnWake() {
  if (!_unit) _unit = GetComponentInParent<TD::Unit>();
}

void UnitCollider::Init(TD::Unit* unit) {
  _unit = unit;
}

TD::Unit* UnitCollider::UnitBehind(const engine::Component& shape) {
  UnitCollider* collider = shape.GetComponent<UnitCollider>();
  return collider ? collider->Unit() : nullptr;
}

}  // namespace TD
