/*
 * Each update asks whether the key was pressed, and clicks only when its object has a button that
 * is interactable.
 */
#include "game/Runtime/Sandbox/KeyShortcut.h"

#include "engine/input/Input.h"
#include "engine/ui/Button.h"

namespace Quillora {

DESCRIBE(KeyShortcut) {
  FIELDS(_key);
}

void KeyShortcut::OnUpdate() {
  if (!engine::Input::WasKeyPressed(_key)) return;
  if (auto* button = GetComponent<engine::Button>(); button && button->IsInteractable()) button->OnClick();
}

}  // namespace Quillora
