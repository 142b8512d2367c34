/*
 * Listens to four events of the finger system while enabled and passes each gesture to a trigger
 * found under its focus. Raycast picks that trigger. Taps and double taps look for it once, when
 * they end; a pan sticks to the trigger it began on, and a long press remembers its trigger to
 * compare it at the end.
 */
#include "frameworks/ui/Touch/FingerEventRaycaster2D.h"

#include "engine/physics/Collider.h"

namespace Orvo::UI {

using namespace engine;

DESCRIBE(FingerEventObjectTrigger) {
  FIELDS(onTap, onDoubleTap, onPan, onScale, onLongPress, onSwipe, onRotate);
}
DESCRIBE(FingerEventRaycaster2D) {
  FIELDS(_cam, _system, IgnoreLayerMask, TapNullEvent);
}

void FingerEventRaycaster2D::OnEnable() {
  // A system set in the scene goes before the shared instance. It stays in _system, so that
  // OnDisable leaves the same one that was joined here.
  if (!_system) _system = FingerEventSystem::Instance();
  if (!_system) return;
  _system->OnTap.Add(this, &FingerEventRaycaster2D::Tap);
  _system->OnDoubleTap.Add(this, &FingerEventRaycaster2D::DoubleTap);
  _system->OnLongPress.Add(this, &FingerEventRaycaster2D::LongPress);
  _system->OnPan.Add(this, &FingerEventRaycaster2D::Pan);
}

void FingerEventRaycaster2D::OnDisable() {
  if (!_system) return;
  _system->OnTap.Remove(this, &FingerEventRaycaster2D::Tap);
  _system->OnDoubleTap.Remove(this, &FingerEventRaycaster2D::DoubleTap);
  _system->OnLongPress.Remove(this, &FingerEventRaycaster2D::LongPress);
  _system->OnPan.Remove(this, &FingerEventRaycaster2D::Pan);
}

FingerEventObjectTrigger* FingerEventRaycaster2D::Raycast(float screenX, float screenY) const {
  if (!_cam) return nullptr;
  FingerEventObjectTrigger* best = nullptr;
  for (Collider* hit :
       Physics::OverlapPoint(_cam->ScreenToWorld({screenX, screenY}).XY(), ~IgnoreLayerMask)) {
    auto* found = hit->GetComponent<FingerEventObjectTrigger>();
    if (!found) continue;
    // A later hit replaces the best one only if its layer wins, so where the function prefers
    // neither, the earlier hit stays.
    if (!best || (IsHigherLayerFunc && IsHigherLayerFunc(found->Owner()->Layer(), best->Owner()->Layer()))) {
      best = found;
    }
  }
  return best;
}

void FingerEventRaycaster2D::Tap(Gesture& gesture) {
  if (gesture.State() != GestureState::Ended) return;
  if (FingerEventObjectTrigger* hit = Raycast(gesture)) {
    hit->onTap(gesture);
  } else if (!_system->IsPointerOverUIObject()) {
    TapNullEvent(gesture.Focus());
  }
}

void FingerEventRaycaster2D::DoubleTap(Gesture& gesture) {
  if (gesture.State() != GestureState::Ended) return;
  if (FingerEventObjectTrigger* hit = Raycast(gesture)) hit->onDoubleTap(gesture);
}

void FingerEventRaycaster2D::LongPress(Gesture& gesture) {
  bool began = gesture.State() == GestureState::Began;
  if (!began && gesture.State() != GestureState::Ended) return;
  FingerEventObjectTrigger* hit = Raycast(gesture);
  // The end goes only to the trigger that heard the beginning. If the finger has slid onto another
  // one, neither hears it.
  if (!hit || (!began && hit != _longPressSelection)) return;
  _longPressSelection = hit;
  hit->onLongPress(gesture);
}

void FingerEventRaycaster2D::Pan(Gesture& gesture) {
  // The target is chosen once, so the pan keeps going to it after the finger has left its
  // collider, unless SetDragSelected names another.
  if (gesture.State() == GestureState::Began) _dragSelection = Raycast(gesture);
  bool isPan = gesture.State() == GestureState::Began || gesture.State() == GestureState::Executing ||
               gesture.State() == GestureState::Ended;
  if (isPan && _dragSelection) _dragSelection->onPan(gesture);
  // Let go only after onPan, so the target still hears the last step.
  if (gesture.State() == GestureState::Ended) _dragSelection = nullptr;
}

}  // namespace Orvo::UI
