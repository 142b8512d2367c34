/*
 * Puts a circle on the collision grid while it is enabled, and turns the grid's list of touching
 * circles into enter, stay and exit events. It does so by comparing each pass with the one before.
 * If the last pass had A and B and this one has B and C, B stays, C enters, and then A exits.
 */
#include "TDFramework/Radars/QDCircle2DObject.h"

#include <algorithm>

#include "TDFramework/Radars/SpatialGridCollision.h"

namespace TD {

DESCRIBE(QDCircle2DObject) {
  FIELDS(_radius, _collisionMask);
}

void QDCircle2DObject::OnEnable() {
  if (SpatialGridCollision* grid = SpatialGridCollision::Instance()) grid->RegisterObject(this);
}
void QDCircle2DObject::OnDisable() {
  if (SpatialGridCollision* grid = SpatialGridCollision::Instance()) grid->UnregisterObject(this);
}

// Listeners may take this circle, or others, off the grid.
void QDCircle2DObject::HandleCollision(std::span<const engine::Ref<QDCircle2DObject>> current) {
  auto holds = [](const auto& list, QDCircle2DObject* other) {
    return std::find(list.begin(), list.end(), other) != list.end();
  };
  // A listener may take this circle off and put it back on; the index alone would look valid
  // again, but the number differs and the old pass stops.
  uint32_t registration = _registration;
  // Swapping reuses the memory of both lists from pass to pass.
  std::swap(_previousCollisions, _olderCollisions);
  _previousCollisions.clear();
  for (const engine::Ref<QDCircle2DObject>& other : current) {
    if (!other || other->_gridIndex < 0) continue;
    // Already recorded by now, so a listener that calls ForgetCollisions clears this one too.
    _previousCollisions.push_back(other);
    (holds(_olderCollisions, other) ? OnColliderStay : OnColliderEnter)(other);
    if (_gridIndex < 0 || _registration != registration) return;
  }
  for (const engine::Ref<QDCircle2DObject>& other : _olderCollisions) {
    if (!other || holds(current, other)) continue;
    OnColliderExit(other);
    if (_gridIndex < 0 || _registration != registration) return;
  }
}

}  // namespace TD
