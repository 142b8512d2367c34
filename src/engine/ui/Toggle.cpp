/*
 * Keeps a toggle, its checkmark and its group in step. Enabled toggles enter themselves in the
 * group's list and leave it when disabled. SetOn() switches the others off before this one goes
 * on, and Set() changes a single toggle without regard to the group.
 */
#include "engine/ui/Toggle.h"

#include "engine/ui/Selectable.h"

namespace engine {

DESCRIBE(Toggle) {
  BASE(Selectable);
  FIELDS(_checkmark, _group, _isOn);
}
DESCRIBE(ToggleGroup) {
  FIELDS(_allowSwitchOff);
}

Toggle* ToggleGroup::Current() const {
  for (const Ref<Toggle>& toggle : _toggles) {
    if (toggle && toggle->IsOn()) return toggle;
  }
  return nullptr;
}

void Toggle::OnEnable() {
  Selectable::OnEnable();
  if (_checkmark) _checkmark->SetEnabled(_isOn);
  if (!_group) return;
  // Checked before this toggle joins the list, or Current() could find the toggle itself.
  if (_isOn && _group->Current()) Set(false, false);  // the first one keeps its place
  _group->_toggles.emplace_back(this);
}

void Toggle::OnDisable() {
  Selectable::OnDisable();
  if (_group) std::erase_if(_group->_toggles, [this](const Ref<Toggle>& t) { return !t || t.Get() == this; });
}

void Toggle::OnPointerClick(const PointerEvent&) {
  if (!IsInteractable()) return;
  // This holds for taps only; SetOn(false) from code can still leave the group with none on.
  if (_isOn && _group && !_group->AllowSwitchOff()) return;
  SetOn(!_isOn);
}

void Toggle::SetOn(bool on, bool notify) {
  if (_isOn == on) return;
  if (on && _group) {
    // Listeners may change the group.
    std::vector<Ref<Toggle>> others = _group->_toggles;
    for (const Ref<Toggle>& other : others) {
      if (other && other.Get() != this) other->Set(false, notify);
    }
  }
  Set(on, notify);
}

void Toggle::Set(bool on, bool notify) {
  if (_isOn == on) return;
  _isOn = on;
  if (_checkmark) _checkmark->SetEnabled(on);
  if (notify) OnChanged(on);
}

}  // namespace engine
