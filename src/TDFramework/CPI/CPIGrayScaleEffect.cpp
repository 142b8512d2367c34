/*
 * Greys renderers by enabling a GrayscaleSprite beside each, whose enable and disable hooks set
 * the amount.
 */
#include "TDFramework/CPI/CPIGrayScaleEffect.h"

namespace TD {

DESCRIBE(GrayscaleSprite) {}
DESCRIBE(CPIGrayScaleEffect) {
  FIELDS(_lstRenderer, _applyOnStart);
  METHODS(Apply);
}

void GrayscaleSprite::SetGrey(float amount) {
  if (auto* renderer = GetComponent<engine::Renderer>()) renderer->SetGrey(amount);
}

void CPIGrayScaleEffect::Apply(bool add) {
  for (const engine::Ref<engine::Renderer>& renderer : _lstRenderer) {
    if (!renderer) continue;
    auto* effect = renderer->GetComponent<GrayscaleSprite>();
    // Added only when greying; taking the grey away leaves renderers without the component
    // untouched.
    if (!effect && add) effect = renderer->Owner()->AddComponent<GrayscaleSprite>();
    if (effect) effect->SetEnabled(add);
  }
}

}  // namespace TD
