/*
 * Tints a control's graphic by its state and lets a button raise its click only while it can be
 * used. Presses and changes of the interactable flag all pass through ShowState, which picks the
 * colour.
 */
#include "engine/ui/Selectable.h"

#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"

namespace engine {

DESCRIBE(Selectable) {
  FIELDS(_targetGraphic, _normalColor, _pressedColor, _disabledColor, _interactable);
}
DESCRIBE(Button) {
  BASE(Selectable);
  FIELDS(OnClick);
}

void Selectable::SetInteractable(bool interactable) {
  if (_interactable == interactable) return;
  _interactable = interactable;
  ShowState(false);
}

bool Selectable::IsInteractable() const {
  // The object's canvas groups have a say too, so the own flag alone isn't enough.
  return _interactable && IsActiveAndEnabled() && CanvasGroup::IsInteractable(Owner());
}

Graphic* Selectable::TargetGraphic() const {
  if (_targetGraphic) return _targetGraphic;
  return GetRect() ? GetRect()->Companions().Graphic : nullptr;
}

void Selectable::ShowState(bool pressed) {
  if (Graphic* graphic = TargetGraphic()) {
    graphic->SetStateTint(!_interactable ? _disabledColor : pressed ? _pressedColor : _normalColor);
  }
}

void Button::OnPointerClick(const PointerEvent&) {
  // Asked again here, since the button may have been switched off after the press.
  if (IsInteractable()) OnClick.Raise();
}

void Button::OnPointerDown(const PointerEvent&) {
  ShowState(IsInteractable());
}

void Button::OnPointerUp(const PointerEvent&) {
  ShowState(false);
}

}  // namespace engine
