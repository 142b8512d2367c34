#include "frameworks/ui/offered/Controls.h"

#include <algorithm>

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
  _isPointerDown = false;
  onLongPress();
}

}  // namespace Orvo::UI

namespace Sorvani::UI {

DESCRIBE(UIListSelectedInteraction) {
  FIELDS(_lstUISelectable, _interactable);
  METHODS(SetInteractable);
}

void UIListSelectedInteraction::SetInteractable(bool interactable) {
  _interactable = interactable;
  for (const engine::Ref<engine::Selectable>& selectable : _lstUISelectable) {
    if (selectable) selectable->SetInteractable(interactable);
  }
}

void UIListSelectedInteraction::RemoveSelectable(engine::Selectable* selectable) {
  auto found = std::find(_lstUISelectable.begin(), _lstUISelectable.end(), selectable);
  if (found != _lstUISelectable.end()) _lstUISelectable.erase(found);
}

}  // namespace Sorvani::UI
