/*
 * Describes the floating text with nothing beyond its base, FloatingText.
 */
#include "hexgame/UI/UIFloatingText.h"

namespace Tarnholm {

DESCRIBE(UIFloatingText) {
  BASE(FloatingText);
}

}  // namespace Tarnholm
