/*
 * Times a press from pointer down and raises onLongPress in the first update past the threshold.
 */
#include "frameworks/ui/UIButton/UILongPressEventTrigger.h"

#include "engine/time/Time.h"

namespace Orvo::UI {

DESCRIBE(UILongPressEventTrigger) {
  FIELDS(durationThreshold, onLongPress);
}

void UILongPressEventTrigger::OnPointerDown(const engine::PointerEvent&) {
  _isPointerDown = true;
  _timePressStarted = engine::Time::Now();
}

void UILongPressEventTrigger::OnUpdate() {
  if (!_isPointerDown || engine::Time::Now() - _timePressStarted <= durationThreshold) return;
  // Cleared before the call, so one press tells only once however long it lasts.
  _isPointerDown = false;
  onLongPress();
}

}  // namespace Orvo::UI
