/*
 * Flips a toggle when its button is clicked and reports the result, and passes one lock state on
 * to a list of controls. Missing references are skipped.
 */
#include "frameworks/ui/Utils/UI/UIToggleButton.h"

#include <algorithm>

namespace Sorvani::UI {

DESCRIBE(UIToggleButton) {
  FIELDS(_toggle, _onClickChangeEvent, _interaction);
  METHODS(OnButtonClick, SetValue, SetInteraction);
}
DESCRIBE(UIListSelectedInteraction) {
  FIELDS(_lstUISelectable, _interactable);
  METHODS(SetInteractable);
}

void UIToggleButton::OnButtonClick() {
  if (!_interaction || !_toggle) return;
  _toggle->SetOn(!_toggle->IsOn());
  // Read back from the toggle, so listeners get the state it really holds after SetOn.
  _onClickChangeEvent(_toggle->IsOn());
}

void UIToggleButton::SetValue(bool value) {
  if (_toggle) _toggle->SetOn(value);
}

void UIListSelectedInteraction::SetInteractable(bool interactable) {
  _interactable = interactable;
  for (const engine::Ref<engine::Selectable>& selectable : _lstUISelectable) {
    if (selectable) selectable->SetInteractable(interactable);
  }
}

void UIListSelectedInteraction::RemoveSelectable(engine::Selectable* selectable) {
  auto found = std::find(_lstUISelectable.begin(), _lstUISelectable.end(), selectable);
  // Takes out the first match only; a control added twice stays in the list once.
  if (found != _lstUISelectable.end()) _lstUISelectable.erase(found);
}

}  // namespace Sorvani::UI
