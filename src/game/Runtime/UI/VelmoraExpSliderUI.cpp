/*
 * Describes the component with nothing beyond its base, the ExpSlider.
 */
#include "game/Runtime/UI/VelmoraExpSliderUI.h"

namespace Quillora::UI {

DESCRIBE(VelmoraExpSliderUI) {
  BASE(ExpSlider);
}

}  // namespace Quillora::UI
