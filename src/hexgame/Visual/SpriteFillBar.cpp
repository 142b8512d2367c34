/*
 * Shows a value as the fill's x scale, clamped to 0 to 1, so 1.4 gives 1.
 */
#include "hexgame/Visual/SpriteFillBar.h"

namespace Tarnholm {

DESCRIBE(SpriteFillBar) {
  FIELDS(_fill, _background, _hideWhenNotVisible);
}

void SpriteFillBar::SetValue(float normalized) {
  if (_fill) _fill->SetLocalScale({engine::Clamp01(normalized), 1, 1});
}

void SpriteFillBar::SetVisible(bool visible) {
  // Without this flag, calls to show or hide change nothing.
  if (!_hideWhenNotVisible) return;
  if (_fill) _fill->SetActive(visible);
  if (_background) _background->SetEnabled(visible);
}

}  // namespace Tarnholm
