/*
 * Turns pointer events into tints, clicks and on/off states. Selectable picks the tint and decides
 * whether a control reacts, and Button and Toggle ask it before acting on a click. Toggles enter
 * their group's list when enabled and leave it when disabled, and SetOn uses that list to switch
 * the others off.
 */
#include "engine/ui/Button.h"

#include "engine/ui/Canvas.h"

namespace engine {

DESCRIBE(Selectable) {
  FIELDS(_targetGraphic, _normalColor, _pressedColor, _disabledColor, _interactable);
}
DESCRIBE(Button) {
  BASE(Selectable);
  FIELDS(OnClick);
}
DESCRIBE(Toggle) {
  BASE(Selectable);
  FIELDS(_checkmark, _group, _isOn);
}
DESCRIBE(ToggleGroup) {
  FIELDS(_allowSwitchOff);
}

void Selectable::SetInteractable(bool interactable) {
  if (_interactable == interactable) return;
  _interactable = interactable;
  ShowState(false);
}

bool Selectable::IsInteractable() const {
  return _interactable && IsActiveAndEnabled() && CanvasGroup::IsInteractable(Owner());
}

Graphic* Selectable::TargetGraphic() const {
  if (_targetGraphic) return _targetGraphic;
  return GetRect() ? GetRect()->Companions().Graphic : nullptr;
}

void Selectable::ShowState(bool pressed) {
  if (Graphic* graphic = TargetGraphic()) {
    // Only the control's own flag brings the disabled colour; a blocking canvas group stops clicks
    // without changing the tint.
    graphic->SetStateTint(!_interactable ? _disabledColor : pressed ? _pressedColor : _normalColor);
  }
}

void Button::OnPointerClick(const PointerEvent&) {
  if (IsInteractable()) OnClick.Raise();
}

void Button::OnPointerDown(const PointerEvent&) {
  ShowState(IsInteractable());
}

void Button::OnPointerUp(const PointerEvent&) {
  ShowState(false);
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
  // Asked before this toggle joins the list, or Current could find this one and switch it off.
  if (_isOn && _group->Current()) Set(false, false);  // the first one keeps its place
  _group->_toggles.emplace_back(this);
}

void Toggle::OnDisable() {
  Selectable::OnDisable();
  if (_group) std::erase_if(_group->_toggles, [this](const Ref<Toggle>& t) { return !t || t.Get() == this; });
}

void Toggle::OnPointerClick(const PointerEvent&) {
  if (!IsInteractable()) return;
  // Binds taps only: SetOn(false) from code still works in such a group.
  if (_isOn && _group && !_group->AllowSwitchOff()) return;
  SetOn(!_isOn);
}

void Toggle::SetOn(bool on, bool notify) {
  if (_isOn == on) return;
  if (on && _group) {
    // Listeners may change the group.
    std::vector<Ref<Toggle>> others = _group->_toggles;
    // The others go off before this one comes on, so two are not on at once.
    for (const Ref<Toggle>& other : others) {
      if (other && other.Get() != this) other->Set(false, notify);
    }
  }
  Set(on, notify);
}

void Toggle::Set(bool on, bool notify) {
  // Checked again after SetOn, as a listener of another toggle may have switched this one
  // meanwhile; the event is then not raised twice.
  if (_isOn == on) return;
  _isOn = on;
  if (_checkmark) _checkmark->SetEnabled(on);
  if (notify) OnChanged(on);
}

}  // namespace engine
