/*
 * Starts a typed line and slides a panel by turns: the first Slide hides it, the next shows it.
 */
#include "frameworks/ui/Gallery/UIGalleryEffects.h"

namespace Orvo::UI {

DESCRIBE(UIGalleryEffects) {
  FIELDS(_typed, _panel);
  METHODS(TypeText, Slide);
}

void UIGalleryEffects::TypeText() {
  _typed->Play("Once upon a time...", 0, 0, {});
}

void UIGalleryEffects::Slide() {
  _isOut = !_isOut;
  _isOut ? _panel->Show(false) : _panel->Hide(false);
}

}  // namespace Orvo::UI
