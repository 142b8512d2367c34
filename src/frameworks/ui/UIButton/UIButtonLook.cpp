/*
 * Picks a look from the button's state on each refresh, but touches the image and labels only when
 * the pick differs from the one shown.
 */
#include "frameworks/ui/UIButton/UIButtonLook.h"

#include "engine/ui/Label.h"

namespace Orvo::UI {

using namespace engine;

DESCRIBE_ENUM(UIButtonKind, Primary, Secondary, Disabled)
DESCRIBE(UIButtonColors) {
  FIELDS(Sprite, OutlineColor);
}
DESCRIBE(UIButtonLook) {
  FIELDS(Kind, _colors);
}

void UIButtonLook::OnWake() {
  _button = GetComponent<Button>();
  _image = GetComponent<Image>();
}

void UIButtonLook::Refresh() {
  UIButtonKind kind = _button && !_button->Interactable() ? UIButtonKind::Disabled : Kind;
  auto index = static_cast<size_t>(kind);
  // A kind without an entry in _colors keeps the old look and is tried again at the next refresh.
  if (_shown == static_cast<int>(kind) || index >= _colors.size()) return;
  _shown = static_cast<int>(kind);
  if (_image) _image->SetSprite(_colors[index].Sprite);
  for (Label* label : Owner()->GetComponentsInChildren<Label>(true)) {
    label->SetOutlineColor(_colors[index].OutlineColor);
  }
}

}  // namespace Orvo::UI
