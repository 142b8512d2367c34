/*
 * Hands the sound name set on the component to PlaySFX whenever its click arrives.
 */
#include "game/Runtime/UI/Effects/UIButtonSfx.h"

#include "frameworks/ui/UIAnimation/UIAction.h"

namespace Quillora::UI {

DESCRIBE(UIButtonSfx) {
  FIELDS(_sfxName);
}

void UIButtonSfx::OnPointerClick(const engine::PointerEvent&) {
  Orvo::UI::PlaySFX(_sfxName);
}

}  // namespace Quillora::UI
