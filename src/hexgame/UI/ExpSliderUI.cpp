/*
 * Gives the slider a fallback from its children before the base class wakes.
 */
#include "hexgame/UI/ExpSliderUI.h"

namespace Tarnholm {

DESCRIBE(ExpSliderUI) {
  BASE(ExpSlider);
}

void ExpSliderUI::OnWake() {
  if (!_slider) _slider = GetComponentInChildren<engine::Slider>(true);
  ExpSlider::OnWake();
}

}  // namespace Tarnholm
